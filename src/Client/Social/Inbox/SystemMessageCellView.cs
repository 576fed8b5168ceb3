/*
 * Turns a message into one row: SetData stores the message and the list's two callbacks, then
 * SetRowUI derives colours, icon, timer, banner and button from the message's type, read state and
 * options. Both buttons lead to OnOpenBtnTapped, which opens a link or the message popup and then
 * reports the opening to the list. Nothing here changes the message itself, so the row keeps its
 * look until SetData is called again.
 */
using Client;
using QZ_MiniTasks;
using Quorrels.UI;
using Tarsel.Core;

namespace QZ.UI.Requests;

/// <summary>Row for a message in the inbox, drawn as a letter, or as a parcel if it contains a reward.</summary>
public sealed class SystemMessageCellView : BaseCellView
{
    const float kTiltAngle = 0.5f, kTimerYOverBanner = -42;

    static readonly Color sParcel = Util.GetColor("FFD96B"), sOffer = Util.GetColor("FFC6DD"), sLetter = Util.GetColor("FFF7E8"),
        sRead = Util.GetColor("CFC6E6");

    [Field] Node mPaper = null!, mTag = null!, mPostmark = null!, mBow = null!, mEnds = null!;
    [Field] Graphic mSheet = null!, mStripes = null!;
    [Field] GradientEffect mBar = null!;
    [Field] Image mIcon = null!, mBanner = null!;
    [Field] Label mTitle = null!, mSubtitle = null!, mTime = null!, mEndsIn = null!;
    [Field] Button mBannerBtn = null!, mOpen = null!;
    [Field] Sprite mClosedMail = null!, mOpenMail = null!, mGift = null!;

    /// <summary>
    /// Null until SetData has run, which is why the tap handler checks for it.
    /// </summary>
    SystemMessageData? mMessage;
    Func<SystemMessageData, Task>? mMarkAsOpened, mDelete;

    protected override void OnCreated()
    {
        // Attached once, here rather than in SetData, so that filling the row again doesn't add a
        // second handler. The handler reads the current message when tapped.
        mOpen.Tapped += OnOpenBtnTapped;
        mBannerBtn.Tapped += OnOpenBtnTapped;
    }

    /// <param name="markAsOpened">Called when the player opens the message. Marks it as read, and claims its reward.</param>
    /// <param name="isFirstUnread">The button of the first unread message stands out if the message contains a reward.</param>
    /// <param name="isEven">True for every second row. Rows are tilted alternately to the left and to the right.</param>
    public void SetData(
        SystemMessageData message, Func<SystemMessageData, Task> markAsOpened, Func<SystemMessageData, Task> delete, bool isFirstUnread, bool isEven)
    {
        SetData(message);
        mMessage = message;
        mMarkAsOpened = markAsOpened;
        mDelete = delete;
        mPaper.Angle = isEven ? kTiltAngle : -kTiltAngle;
        SetRowUI(message, isFirstUnread);
    }

    void SetRowUI(SystemMessageData message, bool isFirstUnread)
    {
        // Without options, the defaults apply: no banner, no own colours, and the body as
        // subtitle.
        var look = message.customData ?? new();
        bool isRead = message.IsRead;
        // Despite its name, Popup is the type of messages that contain a reward.
        bool isGift = message.Type == InboxMessageType.Popup;
        bool isOffer = message.Type == InboxMessageType.Offer;
        mTitle.Text = Label.Escape(ScriptLocalization.Get(message.Data?.Title));
        // Only a null SubTitle falls back to the body; an empty one is kept.
        mSubtitle.Text = Label.Escape(ScriptLocalization.Get(look.SubTitle ?? message.Data?.Body));
        mTime.Text = Util.GetRelativeTimeString(VLSDKManager.ToLocalClock(message.SentTimeStamp), isShort: true);
        mTag.Active = !isRead;
        mStripes.Alpha = isRead ? 0.35f : 1;
        mSheet.Color = isRead ? sRead : ColorOf(message.Type);
        SetBar(look);
        mBow.Active = isGift && !isRead;
        mEnds.Active = message.Data is { ShowTimer: true } && !isRead;
        // Clamped so that an expired message shows zero: expiry 1000 at server time 940 leaves 60
        // seconds, at 1060 it leaves 0 instead of -60. Worked out once per call, so the text
        // doesn't count down by itself.
        var left = TimeSpan.FromSeconds(Math.Max(0, message.ExpiryTimeStamp - VLSDKManager.ServerTimestamp));
        mEndsIn.Text = ScriptLocalization.Format("EXPIRIES IN {0}", Util.GetTimeDurationString(left, requiredSectionCount: 1));
        Sprite mail = isRead ? mOpenMail : mClosedMail;
        // The usual icon comes first, since an offer's own icon, if it has one, replaces it below.
        mIcon.Sprite = isGift ? mGift : mail;
        if (isOffer && look.OfferIcon is { Length: > 0 } icon) SetOfferIcon(icon);
        bool hasBanner = look.BannerTabBtn;
        mBannerBtn.Node.Active = hasBanner;
        // Set in both cases, so that a row filled earlier with a banner message gets its timer
        // back to 0.
        mEnds.Position = mEnds.Position with { Y = hasBanner ? kTimerYOverBanner : 0 };
        if (hasBanner) IconManager.Instance.DownloadAndSetIconSprite(look.BannerUrl, mBanner);
        mPostmark.Active = isRead && !hasBanner;
        SetButtonInfo(message, isFirstUnread);
    }

    static Color ColorOf(InboxMessageType type) => type switch
    {
        InboxMessageType.Popup => sParcel,
        InboxMessageType.Offer => sOffer,
        _ => sLetter,
    };

    void SetBar(SystemMessageCustomData look)
    {
        // Both colours are needed for a gradient; with only one, the row keeps its stripes.
        bool hasOwnColors = look is { TopBarColor.Length: > 0, BottomBarColor.Length: > 0 };
        mBar.Node.Active = hasOwnColors;
        mStripes.Node.Active = !hasOwnColors;
        if (!hasOwnColors) return;
        Color first = Util.GetColorByCode(look.TopBarColor!);
        Color last = Util.GetColorByCode(look.BottomBarColor!);
        mBar.Gradient = new Gradient { Colors = [(0, first), (1, last)] };
    }

    /// <summary>Shows an image by its address or name, or a hero by name.</summary>
    void SetOfferIcon(string icon)
    {
        // Names that the icon manager doesn't know are taken for heroes.
        if (IconManager.IsOnTheWeb(icon) || IconManager.Instance.ContainKey(icon)) IconManager.Instance.DownloadAndSetIconSprite(icon, mIcon);
        else IconManager.Instance.SetHeroIcon(mIcon, icon, isProfile: true);
    }

    void SetButtonInfo(SystemMessageData message, bool isFirstUnread)
    {
        bool isGift = message.Type == InboxMessageType.Popup;
        if (message.IsRead)
        {
            mOpen.Term = isGift ? "CLAIMED" : "OPENED";
            mOpen.Style = "off";
            return;
        }
        mOpen.Term = isGift ? "CLAIM" : "OPEN";
        // Only a gift can get the ring. If the first unread message is an offer, a gift further
        // down stays "primary".
        mOpen.Style = message.Type switch
        {
            InboxMessageType.Popup => isFirstUnread ? "primary-ring" : "primary",
            InboxMessageType.Offer => "good",
            _ => "secondary",
        };
    }

    void OnOpenBtnTapped()
    {
        if (mMessage is not { } message) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        // Despite its name, ShowBannerReward means that the row opens the link instead of the message.
        bool opensLink = message.Type == InboxMessageType.Offer || message.customData is { ShowBannerReward: true };
        // The popup's delete action keeps this message, even if the row is given another one
        // meanwhile.
        if (opensLink) OpenLinkOf(message);
        else SystemMessagePopup.Open(message, () => mDelete?.Invoke(message).Forget());
        // Comes after the popup has opened, because the list shows a claimed reward in the open
        // message, or else in a fading popup. The list ignores messages that are already read, so
        // tapping again just opens them.
        mMarkAsOpened?.Invoke(message).Forget();
    }

    static void OpenLinkOf(SystemMessageData message)
    {
        // Checks the connection first, so an offline player gets the alert even if the message has
        // no link. Web addresses open in a web view, other links go to the deeplink manager.
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert() || message.deeplinkData is not { } link) return;
        if (SystemMessagePopup.IsWebAddress(link.Url)) TarselNativeAlertUtils.ShowWebView(link.Url!);
        else DeeplinkManager.ProcessDeeplinkData(link);
    }
}
