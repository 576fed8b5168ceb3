using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A squad on a podium, whose height depends on the squad's position.</summary>
public sealed class TeamPodiumInfo : Component
{
    const float kRiseTime = 0.5f, kRiseInterval = 0.15f, kRiseDistance = 620, kPositionDelay = 0.4f;
    const float kFlagPopScale = 1.6f, kFlagPopTime = 0.2f;
    const int kLastPosition = 4;

    [Field] Image m_gradientFlagBg = null!, m_teamFlagBg = null!, m_positionIcon = null!;
    [Field] Image m_podiumTopImg = null!, m_podiumTeamColorImg = null!, m_podiumTeamBgImg = null!, m_teamIcon = null!;
    [Field] Label m_scoreTxt = null!, m_teamNameTxt = null!;
    [Field] Node m_positionFlag = null!;

    /// <summary>The podium with everything that stands on it.</summary>
    [Field] Node m_podiumScoreIndicator = null!;
    [Field] List<DPGUIPlayer> m_players = [];

    /// <param name="height">Distance by which the podium is moved up; negative to lower it.</param>
    public void InitializePodium(string squadId, int teamPostion, float height, bool shouldAnimatePodium, string clip)
    {
        if (PartyRoom.SquadOf(squadId) is not { } squad || DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId) is not { } look) return;
        m_teamFlagBg.Color = look.TeamColor;
        m_gradientFlagBg.Color = look.GradientFlagColor;
        m_podiumTopImg.Sprite = look.TopPodiumImg;
        m_podiumTeamColorImg.Sprite = look.ColoredPodiumImg;
        m_teamIcon.Sprite = look.TeamBadgeIcon;
        m_positionIcon.Sprite = DPGUIColorInfoHandler.Instance.m_positionIcons[Math.Clamp(teamPostion, 1, kLastPosition) - 1];
        bool hasWon = teamPostion == 1;
        m_podiumTeamBgImg.Color = look.GlowBgColor with { A = hasWon ? 1 : 0 };
        m_teamNameTxt.Text = $"{squad.ColorName}\n{squad.AnimalName}";
        m_scoreTxt.Text = PartyRoom.ScoreOf(squadId).ToString(CultureInfo.InvariantCulture);
        // The local player stands first. Cards without a member are hidden.
        Actor[] members = [.. PartyRoom.State.Members(squad.Players.Concat(squad.LeftPlayers)).OrderByDescending(member => member.IsMe())];
        foreach (var (i, card) in m_players.Index()) card.IntializeDPGPlayer(members.ElementAtOrDefault(i), look.TeamColor, clip, shouldLoop: true);
        float endY = m_podiumScoreIndicator.Position.Y + height;
        if (shouldAnimatePodium) Rise(endY, teamPostion);
        else m_podiumScoreIndicator.Position = m_podiumScoreIndicator.Position with { Y = endY };
    }

    /// <summary>Lets the podium rise from below, and shows the squad's position afterwards.</summary>
    void Rise(float endY, int teamPostion)
    {
        m_positionFlag.Active = false;
        m_podiumScoreIndicator.Position = m_podiumScoreIndicator.Position with { Y = endY - kRiseDistance };
        // The winners' podium rises last.
        float delay = kRiseInterval * (kLastPosition - teamPostion);
        m_podiumScoreIndicator.MoveTo(x: null, endY, kRiseTime).After(delay).With(Ease.OutBack).OnEnd(() => Schedule(ShowPosition, kPositionDelay));
    }

    void ShowPosition()
    {
        m_positionFlag.Active = true;
        m_positionFlag.Scale = new(kFlagPopScale);
        m_positionFlag.ScaleTo(1, 1, kFlagPopTime);
        QZ_SoundManager.Instance.PlayBeside("Points_Counted");
    }
}
