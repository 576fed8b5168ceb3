using Protocol.Rooms;

namespace Client;

/// <summary>Shows the crowns of both squads after a round. The new one flies to its place.</summary>
public sealed class SquadGameResultsScreen : SquadsScreen
{
    const float kCrownDelay = 3, kDanceTime = 2, kSquadsDelay = 0.5f;

    [Field] FlyingCrown m_pumbleWinnerCrown = null!, m_guardWinnerCrown = null!;

    public static void Open(PlayerRole winner) => UIManager.Instance.QueuePush(ScreenId.SquadGameResultScreenId, new() { ["wnr"] = winner });

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeGameResultsScreen(data.Get<PlayerRole>("wnr"));
    }

    void InitializeGameResultsScreen(PlayerRole winner)
    {
        ShowSquads(squadsAfter: kSquadsDelay, gameAfter: 1);
        m_HeaderCrownInfo.SetPreviousCrownInfo(winner);
        m_screenNameTxt.Text = QZ_UI_Screen_Strings.GAME_RESULTS;
        SetWinnerText(winner);
        m_pumbleWinnerCrown.Node.Active = false;
        m_guardWinnerCrown.Node.Active = false;
        SetWinnerCrown(winner);
        Schedule(() => ShowDanceAnimation(winner), kSquadsDelay + kFadeTime);
    }

    void SetWinnerText(PlayerRole winner)
    {
        // The crowns for the buzzer are in the list, too, but without a game.
        int rounds = Room?.SquidIslandData?.PlayedGames?.Count(played => played.Game != SquidGameType.NONE) ?? 0;
        m_winConditionTxt.Text = ScriptLocalization.Format("SQUAD_GAME_WINNER", IslandQueries.NameOf(winner), rounds);
    }

    void SetWinnerCrown(PlayerRole winner)
    {
        var crown = winner == PlayerRole.PUMBLE ? m_pumbleWinnerCrown : m_guardWinnerCrown;
        crown.Fly(winner, m_HeaderCrownInfo, kCrownDelay);
    }

    /// <summary>Lets the winners dance, unless a large squad stands too close together for that.</summary>
    void ShowDanceAnimation(PlayerRole winner)
    {
        if (FiguresOf(winner).Count > kMaxLargeFigures) return;
        foreach (var figure in FiguresOf(winner)) Run(figure.SetAnimState("cop_win1", loop: true, "idle", loopEnd: true, kDanceTime));
    }
}
