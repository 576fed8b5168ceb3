namespace Client;

/// <summary>Opens and closes the small screens with which players call for help, revive others and say thanks.</summary>
static class RevivePrompts
{
    public static void Toggle(PopUp.Id screen, bool show, PopUp.Data? data = null)
    {
        bool isOpen = UIManager.Instance.GetScreen(screen) is not null;
        if (show && !isOpen) UIManager.Instance.QueuePush(screen, data);
        else if (!show && isOpen) UIManager.Instance.CloseScreen(screen, playAnimation: false);
    }
}
