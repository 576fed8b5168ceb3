using Protocol.Rooms;

namespace Client;

/// <summary>How the squads stand after a round: the winners dance, and their crown flies up.</summary>
public sealed class SquadGameResultsScreen : SquadsScreen
{
    const float kCrownAfter = 3, kDances = 2, kSquadsAfter = 0.5f;

    [Field] FlyingCrown m_pumbleWinnerCrown = null!, m_guardWinnerCrown = null!;

    Vector2? mPumbleStands, mGuardStands;

    public static void Open(PlayerRole winner) => UIManager.Instance.QueuePush(ScreenId.SquadGameResultScreenId, new() { ["wnr"] = winner });

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeGameResultsScreen(data.Get<PlayerRole>("wnr"));
    }

    void InitializeGameResultsScreen(PlayerRole winner)
    {
        ShowSquads(kSquadsAfter, gameAfter: 1);
        m_HeaderCrownInfo.SetPreviousCrownInfo(winner);
        m_screenNameTxt.Text = QZ_UI_Screen_Strings.GAME_RESULTS;
        SetWinnerText(winner);
        (m_pumbleWinnerCrown.Node.Active, m_guardWinnerCrown.Node.Active) = (false, false);
        if (winner == PlayerRole.PUMBLE) SetWinnerCrown(m_pumbleWinnerCrown, ref mPumbleStands, winner);
        else SetWinnerCrown(m_guardWinnerCrown, ref mGuardStands, winner);
        Schedule(() => ShowDanceAnimation(winner), kSquadsAfter + kFade);
    }

    void SetWinnerText(PlayerRole winner)
    {
        int rounds = Room?.SquidIslandData?.PlayedGames?.Count(played => played.Game != SquidGameType.NONE) ?? 0;
        m_winConditionTxt.Text = ScriptLocalization.Format("SQUAD_GAME_WINNER", IslandQuestions.NameOf(winner), rounds);
    }

    void SetWinnerCrown(FlyingCrown crown, ref Vector2? stands, PlayerRole winner)
    {
        stands ??= crown.Node.Position;
        (crown.Node.Position, crown.Node.Scale) = (stands.Value, Vector2.One);
        crown.Fly(winner, m_HeaderCrownInfo, kCrownAfter);
    }

    /// <summary>A large squad stands too close for it.</summary>
    void ShowDanceAnimation(PlayerRole winner)
    {
        if (FiguresOf(winner).Count > kMostInRows) return;
        foreach (var figure in FiguresOf(winner)) Run(figure.SetAnimState("cop_win1", true, "idle", true, kDances));
    }
}
