using Protocol.Rooms;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Lets the player leave the running match, in most modes after a confirmation.</summary>
static class MatchQuitting
{
    /// <summary>Id of the alerts that ask whether to leave the match or the game.</summary>
    public const string kQuestion = "quit";

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static MatchFamily? Family => MatchFamilies.Current;

    public static void QuittingConfirm()
    {
        LogQuestion("popup");
        // In actor-component rooms, GetMyPlayer returns null. Spectators there must confirm if players must, but are asked a different question.
        bool isClassicSpectator = Game.GameData.GetMyPlayer() is { IsSpectator: true };
        bool canLeaveAtOnce = isClassicSpectator || Family is { QuitQuestion: null };
        if (canLeaveAtOnce)
        {
            Quit();
            return;
        }
        // CANCEL is the positive button here. The alert highlights CONFIRM nevertheless.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(GetQuitConfirmMessage(), onClickOfPosBtn: () => LogQuestion("no"), posBtnText: CANCEL,
            onClickOfNegBtn: Quit, negBtnText: CONFIRM, uniqueId: kQuestion);
    }

    public static string GetQuitConfirmMessage()
    {
        if (Room.MyPlayer().IsSpectator()) return ScriptLocalization.Get("QUIT_CONFIRMATION");
        return ScriptLocalization.Get(Family?.QuitQuestion ?? "QUIT_GAME_MSG");
    }

    static void Quit()
    {
        // Despite its name, this flag is set while a match is running.
        Game.ProfileManager.IsAbandoned = false;
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        LogQuestion("yes");
        CrateTutorial.Instance?.ShowCrateReminder(show: true);
        Family?.StopAmbienceSound();
        var home = new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true };
        bool showsRank = Family?.MyRank is not null && !Room.MyPlayer().IsSpectator();
        Game.QuitMatch(home, goHome: !showsRank);
        UIManager.Instance.CloseScreen(ScreenId.SettingScreen, playAnimation: false);
        if (showsRank) Family?.ShowRank();
    }

    /// <param name="step">"popup" for the request to leave, then "yes" or "no".</param>
    static void LogQuestion(string step) =>
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents(step, "In Game Screen", "Game Quit Confirmation", QZGameAnalyticsDataHandler.GetCurrentMatchMode());
}
