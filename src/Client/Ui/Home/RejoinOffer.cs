using Quorrels.UI.Screens;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Asks players who lost the connection whether to rejoin their match, or their friends if the match is over.</summary>
static class RejoinOffer
{
    const float kCheckInterval = 2;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// Returns an action that asks the player whether to rejoin the last match or party; null if there is none. While the match can be rejoined, first waits
    /// until there is a network and no attempt to rejoin is running.
    /// </summary>
    public static async Task<Action?> WhenDue(HomeScreen home)
    {
        while (Game.CheckIfRejoinAvailable())
        {
            await Clock.Delay(kCheckInterval, home.Gone);
            if (Device.Network != Network.None && !Game.isRejoiningRoom) break;
        }
        if (Game.CheckIfRejoinAvailable()) return Ask;
        return LastParty.ShouldAskToReturn ? LastParty.AskToReturn : null;
    }

    static void Ask() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(new DefaultAlertInfo
    {
        message = REJOIN_GAME,
        LiveMessage = () => Game.CheckIfRejoinAvailable() ? Question : null,
        onClickOfPosBtn = RejoinGame,
        posBtnText = RECONNECT,
        onClickOfNegBtn = CancelRejoinGame,
        negBtnText = CANCEL,
        // The player can't close this alert without an answer. It closes by itself when LiveMessage returns null.
        onCloseBtnClicked = OnTooLate,
        canCloseViaBackButton = false,
    });

    /// <summary>The question whether to rejoin the match. While that is certainly possible, it says for how many more seconds.</summary>
    static string Question => Game.SecondsToRejoin > 0 ? ScriptLocalization.Format("REJOIN_WITHIN", REJOIN_GAME, Game.SecondsToRejoin) : REJOIN_GAME;

    static void RejoinGame()
    {
        if (Util.IsInternetReachable) Game.CheckAndRejoinGame();
    }

    static void CancelRejoinGame()
    {
        Game.ForgetMatch();
        LastParty.DeclineReturn();
    }

    /// <summary>Called when it is too late to rejoin the match. Players who can still rejoin their friends get no notice.</summary>
    static void OnTooLate()
    {
        if (!LastParty.ShouldAskToReturn) QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("GAME_ALREADY_ENDED"));
    }
}
