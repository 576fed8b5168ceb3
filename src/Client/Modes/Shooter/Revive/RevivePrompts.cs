namespace Client;

/// <summary>Opens and closes the small buttons that lie over the match while somebody is down.</summary>
static class RevivePrompts
{
    public static void Toggle(PopUp.Id screen, bool show, PopUp.Data? data = null)
    {
        bool isOpen = UIManager.Instance.GetScreen(screen) is not null;
        if (show && !isOpen) UIManager.Instance.QueuePush(screen, data);
        else if (!show && isOpen) UIManager.Instance.CloseScreen(screen, false);
    }
}
