using Quorrels.UI.Screens;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Asks whether the player wants back into a match that still runs, as soon as the network allows it.</summary>
static class RejoinOffer
{
    const float kDelay = 2;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Null when there is no match any more; a try that is under way is waited for.</summary>
    public static async Task<Action?> WhenDue(HomeScreen home)
    {
        if (!Game.CheckIfRejoinAvailable()) return null;
        do await Clock.Delay(kDelay, home.Gone);
        while ((Device.Network == Network.None || Game.isRejoiningRoom) && Game.CheckIfRejoinAvailable());
        return Game.CheckIfRejoinAvailable() ? Ask : null;
    }

    static void Ask() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(
        REJOIN_GAME, onCloseBtnClicked: CancelRejoinGame, onClickOfPosBtn: RejoinGame, posBtnText: RECONNECT,
        onClickOfNegBtn: CancelRejoinGame, negBtnText: CANCEL, canCloseViaBackButton: false);

    /// <summary>He may have thought it over for longer than his seat was kept.</summary>
    static void RejoinGame()
    {
        if (Game.IsSFSRoomEnded()) QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("GAME_ALREADY_ENDED"));
        else Game.TryRejoin();
    }

    static void CancelRejoinGame() => Game.ForgetMatch();
}
