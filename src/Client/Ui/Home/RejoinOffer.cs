using Quorrels.UI.Screens;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Asks whoever was cut off whether he wants back into his match, or to his friends if it is over for him.</summary>
static class RejoinOffer
{
    const float kDelay = 2;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Null when there is nothing to go back to; a try that is under way is waited for.</summary>
    public static async Task<Action?> WhenDue(HomeScreen home)
    {
        if (Game.CheckIfRejoinAvailable())
        {
            do await Clock.Delay(kDelay, home.Gone);
            while ((Device.Network == Network.None || Game.isRejoiningRoom) && Game.CheckIfRejoinAvailable());
        }
        return Game.CheckIfRejoinAvailable() ? Ask : LastParty.IsTornAway ? LastParty.AskBack : null;
    }

    static void Ask() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(new DefaultAlertInfo
    {
        message = REJOIN_GAME,
        LiveMessage = () => Game.CheckIfRejoinAvailable() ? Question : null,
        onClickOfPosBtn = RejoinGame,
        posBtnText = RECONNECT,
        onClickOfNegBtn = CancelRejoinGame,
        negBtnText = CANCEL,
        onCloseBtnClicked = OnTooLate,
        canCloseViaBackButton = false,
    });

    /// <summary>In the last seconds the room may still wait for him, but nobody can promise it.</summary>
    static string Question => Game.SecondsToRejoin > 0 ? ScriptLocalization.Format("REJOIN_WITHIN", REJOIN_GAME, Game.SecondsToRejoin) : REJOIN_GAME;

    static void RejoinGame() => Game.TryRejoin();

    static void CancelRejoinGame()
    {
        Game.ForgetMatch();
        LastParty.Leave();
    }

    /// <summary>Whoever was with friends is asked about them next.</summary>
    static void OnTooLate()
    {
        if (!LastParty.IsTornAway) QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("GAME_ALREADY_ENDED"));
    }
}
