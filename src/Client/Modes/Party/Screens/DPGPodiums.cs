namespace Client;

/// <summary>The podiums of all squads, the best on the left.</summary>
public sealed class DPGPodiums : Component
{
    /// <summary>Heights of the podiums by place, relative to the winner's.</summary>
    static readonly float[] sHeights = [0, -70, -140, -210];
    const float kFirstX = -660, kSpacing = 440;

    [Field] Template mPodium = null!;
    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;

    /// <param name="ranking">Ids of the squads, the best first. An empty squad gets no podium, but its place in the row stays free.</param>
    public void Show(IReadOnlyList<string> ranking, bool winnersCheer)
    {
        m_backgroundHandler.UseMySquadColor();
        foreach (var (i, squadId) in ranking.Index())
        {
            if (PartyRoom.SquadOf(squadId) is not { } squad || squad.Players.Count + squad.LeftPlayers.Count == 0) continue;
            var podium = mPodium.Make(Node).Get<TeamPodiumInfo>()!;
            podium.Node.Active = true;
            podium.Rect.Position = new(kFirstX + kSpacing * i, 0);
            int place = PartyRules.PlaceOf(squadId, ranking, PartyRoom.ScoreOf);
            float height = sHeights[Math.Min(place, sHeights.Length) - 1];
            string clip = winnersCheer && place == 1 ? "idle_victory" : "idle";
            podium.InitializePodium(squadId, place, height, shouldAnimatePodium: true, clip);
        }
    }
}
