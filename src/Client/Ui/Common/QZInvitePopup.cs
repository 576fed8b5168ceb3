/*
 * Shows a room code and sends the invitation text out by clipboard or by mail. OnPush takes the
 * subject, the message format and the code from its data, so it has to run before the buttons have
 * anything to send; both read the text from the same Message. Each button ends by closing the
 * popup.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>The code of the room in toy blocks, to be copied or mailed to friends.</summary>
public sealed class QZInvitePopup : PopUp
{
    const float kCopiedTime = 0.6f;

    [Field] CodeBlocks mCode = null!;
    [Field] Button m_CopyLinkBtn = null!;
    [Field] Button m_MailBtn = null!;
    [Field] Button m_CloseBtn = null!;

    string subject = "", messageFormat = "";

    public override void OnSetup()
    {
        m_CopyLinkBtn.Tapped += OnCopyBtnTapped;
        m_MailBtn.Tapped += OnMailBtnTapped;
        m_CloseBtn.Tapped += HideCurrentPopUp;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        subject = data.Get<string>("sub") ?? "";
        messageFormat = data.Get<string>("msgFmt") ?? "{0}";
        mCode.Show(data.Get<string>("addData") ?? "");
    }

    public override void OnPop() => PopFinished();

    public void OnCopyBtnTapped()
    {
        Device.Clipboard = Message;
        QZPopUpManager.Instance?.ShowFadingPopup(ScriptLocalization.Get("COPIED"), kCopiedTime);
        HideCurrentPopUp();
    }

    public void OnMailBtnTapped()
    {
        // Both parts are escaped because a space, a line break or an & in the text would otherwise
        // break the address or end a value early.
        Web.Open($"mailto:?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(Message)}");
        HideCurrentPopUp();
    }

    /// <summary>The code alone leads into the room: no address does on a desktop.</summary>
    string Message => string.Format(System.Globalization.CultureInfo.InvariantCulture, messageFormat, "").Trim();

    static void HideCurrentPopUp() => UIManager.Instance.CloseScreen(ScreenId.InvitePopupId);
}
