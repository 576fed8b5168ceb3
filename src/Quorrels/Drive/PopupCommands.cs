/*
 * Maps short names to calls that open the game's popups. AddTo registers Open as the popup
 * command; Open looks the name up in the table, takes the rest of the line as text and runs the
 * entry at once. SampleData also uses CreateRejoinInfo, to fill records for screens that are
 * opened on their own.
 */
using Client;
using Protocol.Rooms;
using VelMora.Core;

namespace Quorrels;

/// <summary>The command that opens a common popup.</summary>
static class PopupCommands
{
    const int kRejoinSeconds = 30;

    /// <summary>
    /// Each entry reaches for the game's singletons only when it runs, so building the table
    /// doesn't need a started game. The entries called and gold go through other handlers, yet Open
    /// still demands the popup manager for them. The keys also make up the list in the error
    /// message, so a new entry appears there by itself.
    /// </summary>
    static readonly Dictionary<string, Action<QZPopUpManager, string>> sPopups = new()
    {
        ["notice"] = (popups, text) => popups.ShowNotice(text),
        ["question"] = (popups, text) => popups.ShowDefaultAlertDialog(
            text, onClickOfPosBtn: () => { }, posBtnText: "YES", onClickOfNegBtn: () => { }, negBtnText: "NO", showCloseBtn: true),
        ["figure"] = (popups, text) => popups.ShowCharacterAlert(Alert(text)),
        ["poster"] = (popups, text) => popups.ShowDownloadableBGView(Alert(text) with { rightBtnTxt = "OK" }),
        ["fading"] = (popups, text) => popups.ShowFadingPopup(text, duration: 2),
        ["chat"] = (popups, text) => popups.ShowInAppNotificationPopUp(new(InAppNotificationType.eChat, text, GameManager.GetInstance().GetMyProfile().Avatar)),
        ["friend"] = (popups, text) => popups.ShowInAppNotificationPopUp(new(InAppNotificationType.eFriendRequestRecived, text)),
        ["called"] = (_, text) => GameActionManager.ChatActions.OnFriendInviteDetailsReceived?.Invoke(
            new("Zuzu", "zuzu", text, senderAvatar: null, deeplinkAction: null)),
        ["reward"] = (popups, text) => popups.ShowStorePurchaseSuccessPopup(text, "gold", "OK", endPoint: default, onSuccessBtnPressed: () => { }),
        ["gold"] = (_, _) => GoldRequestHandler.Instance.ShowLowWalletAlert(amountNeeded: 500, "gold", via: null),
        ["pass"] = (popups, _) => popups.ShowPassFx(responce: true, purchesFail: false),
        ["emotes"] = (popups, _) => popups.ShowEmoteWheel(),
        ["settings"] = (popups, _) => popups.ShowSettingUIPopUp(),
        ["flags"] = (popups, _) => popups.ShowFlagSelectionView(),
        ["maps"] = (popups, _) => popups.ShowMapSelectionpPopUp(GameMode.MURDER_MYSTERY),
        ["rules"] = (popups, _) => popups.ShowTutorialScreen(GameMode.MURDER_MYSTERY),
        ["invite"] = (popups, text) => popups.ShowRoomInvitePopup(text, region: "Home"),
        ["upgrade"] = (popups, _) => popups.ShowUpgradeNotification(GameManager.GetInstance().HeroManager!.CurrentHeroInventory!.GetCurrentHero()!),
        ["rejoin"] = (popups, text) => popups.ShowDefaultAlertWithReconnectingScreen(CreateRejoinInfo(text)),
        ["kicked"] = (popups, _) => popups.ShowKickOutPopUp(),
        ["over"] = (popups, text) => popups.ShowDefaultAlertWithBackToGameOptionScreen(text),
    };

    internal static void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands) => commands["popup"] = Open;

    /// <summary>
    /// Without a yield, the body runs when the command is called, not when the result is
    /// enumerated, so errors are thrown right there.
    /// </summary>
    static IEnumerable<object?> Open(DriveLine line)
    {
        // Checked before the manager, so a wrong name gets the list of names even when the game
        // has not started.
        if (!sPopups.TryGetValue(line[0], out var open)) throw new DriveException($"the popups are {string.Join(", ", sPopups.Keys)}");
        var popups = QZPopUpManager.Instance ?? throw new DriveException("the game has not started");
        // Cuts off the name by its length: "notice Hello there" leaves "Hello there", and a name
        // alone leaves an empty text.
        string text = line.Rest[line[0].Length..].Trim();
        open(popups, text);
        return [];
    }

    /// <summary>
    /// Both callbacks are empty, so cancelling or failing to rejoin does nothing through them.
    /// </summary>
    internal static RejoinInfo CreateRejoinInfo(string text) => new(text, kRejoinSeconds, OnCancelRejoin: () => { }, OnRejoinFailed: () => { });

    /// <summary>
    /// The with expression changes a copy of the defaults; the poster entry adds its button text in
    /// the same way.
    /// </summary>
    static AlertViewArgs Alert(string text) => AlertViewArgs.GetDefaultAlertViewArgs() with { header = "NEWS", message = text, posBtnTxt = "OK" };
}
