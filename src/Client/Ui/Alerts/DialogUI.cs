namespace Client;

/// <summary>A message inside a screen that closes by hand or after some time.</summary>
public sealed class DialogUI : Component
{
    const float kByHand = -1;

    [Field] Label? DialogBodyTxt;
    [Field] Node m_CloseBtn = null!;

    public void ShowDialog(string Message, float fAutoCloseTimer = kByHand)
    {
        if (DialogBodyTxt != null) DialogBodyTxt.Text = Message;
        Node.Active = true;
        Unschedule(InvokeCloseDialog);
        m_CloseBtn.Active = fAutoCloseTimer == kByHand;
        if (fAutoCloseTimer != kByHand) Schedule(InvokeCloseDialog, fAutoCloseTimer);
    }

    public void InvokeCloseDialog()
    {
        Unschedule(InvokeCloseDialog);
        CloseDialog(Node);
    }

    public void CloseDialog(Node obj)
    {
        if (DialogBodyTxt != null) DialogBodyTxt.Color = Color.White;
        obj.Active = false;
    }
}
