namespace Client;

/// <summary>A message inside a screen. It closes after some time or has a close button.</summary>
public sealed class DialogUI : Component
{
    const float kNoAutoClose = -1;

    [Field] Label? DialogBodyTxt;
    [Field] Node m_CloseBtn = null!;

    public void ShowDialog(string Message, float fAutoCloseTimer = kNoAutoClose)
    {
        if (DialogBodyTxt != null) DialogBodyTxt.Text = Message;
        Node.Active = true;
        Unschedule(InvokeCloseDialog);
        m_CloseBtn.Active = fAutoCloseTimer == kNoAutoClose;
        if (fAutoCloseTimer != kNoAutoClose) Schedule(InvokeCloseDialog, fAutoCloseTimer);
    }

    public void InvokeCloseDialog()
    {
        Unschedule(InvokeCloseDialog);
        CloseDialog(Node);
    }

    public void CloseDialog(Node obj)
    {
        // The screen may have coloured this message. The next one is white again.
        if (DialogBodyTxt != null) DialogBodyTxt.Color = Color.White;
        obj.Active = false;
    }
}
