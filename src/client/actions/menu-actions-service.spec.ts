import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxShellService } from '@platform/shell/shell-service';
import { ViewerActionId } from '@client/data/enums/action-enums';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { MenuActionsService } from './menu-actions-service';

it('says so when an open package lacks what an action works on', () => {
  const pushSlidePanel = vi.fn();
  const show = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      { provide: OxShellService, useValue: { pushSlidePanel } },
      { provide: OX_TOAST_PORT, useValue: { show } },
    ],
  });
  const actions = TestBed.inject(MenuActionsService);
  const openPackage = new ViewerDataModel();
  openPackage.PackagePackage.Package.Id = 'package';

  const { AssignWorkflow, Freeze, Import, RequestApproval } = ViewerActionId;
  for (const id of [AssignWorkflow, Freeze, Import]) {
    actions.triggerAction(id, openPackage);
    const message = '<p>You must select at least 1 document.</p>';
    expect(show).toHaveBeenLastCalledWith(expect.objectContaining({ message }));
  }
  expect(show).toHaveBeenCalledTimes(3);
  expect(pushSlidePanel).not.toHaveBeenCalled();
  actions.triggerAction(RequestApproval, openPackage);
  expect(pushSlidePanel).toHaveBeenCalled();
});
