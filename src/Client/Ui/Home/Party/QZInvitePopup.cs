/*
 * Presents an invitation to a room and hands it to the clipboard or to a share function. Open
 * packs the code and texts into the screen's data, OnPush unpacks them, and ShowInvitePopup shows
 * the code and requests a link. The link arrives later in mLink, and Message reads it at the
 * moment of a tap, so an invitation sent earlier goes out without it.
 */
using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Shows the code of a room, and lets the player copy or mail an invitation with a link to it.</summary>
public sealed class QZInvitePopup : PopUp
{
    /// <summary>
    /// Open fills in the app name, the room code and the region, in that order. The subject uses
    /// only the first.
    /// </summary>
    const string kInviteSubject = "Let's play {0}!", kInvite = "Join my game in {0}!\nRoom code is {1} (Region : {2}), let's play!\n\n";

    [Field] CodeBlocks mCode = null!;
    [Field] Button m_CopyLinkBtn = null!;
    [Field] Button m_MailBtn = null!;
    [Field] Button m_PictureBtn = null!;
    [Field] Button m_CloseBtn = null!;
    [Field] Label m_StatusTxt = null!;
    [Field] Image mCenterChar = null!;
    [Field] Image mLeftChar = null!;
    [Field] Image mRightChar = null!;

    /// <summary>
    /// All but mLink are set each time the popup is pushed; mLink is set by the answer to
    /// FetchLink.
    /// </summary>
    string subject = "", messageFormat = "", cachedShareId = "", mLink = "", imgUrl = "";

    /// <summary>Opens the popup for a room, and closes the current screen.</summary>
    public static void Open(string roomCode, string region) => UIManager.Instance.QueuePush(ScreenId.InvitePopupId, new()
    {
        ["addData"] = roomCode,
        ["sub"] = string.Format(CultureInfo.InvariantCulture, kInviteSubject, QZ.QZConstants.AppName),
        // The "{0}" at the end stands for the link, which isn't known yet.
        ["msgFmt"] = string.Format(CultureInfo.InvariantCulture, kInvite, QZ.QZConstants.AppName, roomCode, region) + "{0}",
        ["imgUrl"] = GameSettingsManager.ConfigDetails.GetInviteSetting("default")?.ImageUrl,
    }, shouldHideCurrentScreen: true);

    public override void OnSetup()
    {
        m_CopyLinkBtn.Tapped += OnCopyBtnTapped;
        m_MailBtn.Tapped += OnMailBtnTapped;
        m_PictureBtn.Tapped += OnPictureBtnTapped;
        m_CloseBtn.Tapped += OnCloseBtnTapped;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("imgUrl", out string? picture);
        imgUrl = picture ?? "";
        // Without a picture in the invite settings there is nothing for this button to share.
        m_PictureBtn.Interactable = imgUrl.Length > 0;
        // If the format is missing, "{0}" makes the message consist of the link alone.
        ShowInvitePopup(data.Get<string>("addData") ?? "", data.Get<string>("sub") ?? "", data.Get<string>("msgFmt") ?? "{0}");
    }

    public override void OnPop() => PopFinished();

    public void ShowInvitePopup(string roomCode, string subject, string messageFormat)
    {
        IconManager.Instance.SetHeroIcon(mCenterChar, "ROCCO", isProfile: false, isFull: true);
        IconManager.Instance.SetHeroIcon(mLeftChar, "HOOPLA", isProfile: false, isFull: true);
        IconManager.Instance.SetHeroIcon(mRightChar, "ZUZU", isProfile: false, isFull: true);
        this.subject = subject;
        this.messageFormat = messageFormat;
        // A new id for each showing. It goes into the link request and into the "linkSent" event,
        // so that the two can be matched.
        cachedShareId = Guid.NewGuid().ToString();
        // Streamers can hide the room code in the lobby. Then it is hidden here too, but the text of the invitation still contains it.
        bool isHidden = GameManager.GetInstance().GameData.Game?.GameSettings is { HideRoomCode: true };
        // One asterisk per letter, so the row has as many filled blocks as with the real code:
        // "ABCD" becomes "****".
        string shownCode = isHidden ? new string('*', roomCode.Length) : roomCode;
        mCode.Show(shownCode);
        // Cleared before FetchLink, whose answer may write a notice here.
        m_StatusTxt.Text = "";
        // Needs the real code, not the asterisks, because the link has to lead to the room.
        FetchLink(roomCode);
    }

    public void OnCopyBtnTapped()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        VLShareUtility.CopyText(Message);
        OnSent("Copy_Link");
    }

    public void OnMailBtnTapped()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        VLShareUtility.Share(SocialMediaShareType.General, SocialMediaShareSource.Others, subject, Message, imgUrl, isSent =>
        {
            // If nothing was sent, the popup stays open so that the player can try again or choose
            // another way.
            if (isSent) OnSent("Others");
        });
    }

    public void OnPictureBtnTapped()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        // With no callback, this neither logs "linkSent" nor closes the popup.
        VLShareUtility.Share(SocialMediaShareType.ShareImage, SocialMediaShareSource.Instagram, subject, Message, imgUrl, callback: null);
    }

    public void OnCloseBtnTapped() => HideCurrentPopUp();

    void OnSent(string source)
    {
        GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("linkSent", new() { ["linkID"] = cachedShareId, ["linkSource"] = source });
        HideCurrentPopUp();
    }

    /// <summary>Text of the invitation. If there is no link, the room code in the text is enough to join.</summary>
    string Message => string.Format(CultureInfo.InvariantCulture, messageFormat, mLink).Trim();

    void FetchLink(string room) => QZShareUtility.GetRoomShareLink(
        room, cachedShareId, QZRegionServerManager.Instance?.CurrentGameRegionId ?? 0, SocialMediaShareSource.CopyLink, additionalData: null, (success, link) =>
        {
            // The answer may come after the popup is gone. On failure mLink stays as it is, and
            // the message still names the room code.
            if (!success || !this.IsAlive()) return;
            mLink = link;
            // Friends on other computers can't reach a link whose host is this computer, so the
            // player is told. The link is kept all the same.
            if (new ServerAddress(new Uri(link).Host).IsThisComputer) m_StatusTxt.Text = ScriptLocalization.Get("ONLY_THIS_COMPUTER");
        });

    static void HideCurrentPopUp() => UIManager.Instance.CloseScreen(ScreenId.InvitePopupId);
}
