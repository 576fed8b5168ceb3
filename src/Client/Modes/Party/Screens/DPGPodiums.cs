namespace Client;

/// <summary>All squads on their drums, the best on the left.</summary>
public sealed class DPGPodiums : Component
{
    static readonly float[] sHeights = [0, -70, -140, -210];
    const float kFirst = -660, kApart = 440;

    [Field] Template mPodium = null!;
    [Field] DPGUIBackgroundHandler m_backgroundHandler = null!;

    /// <param name="ranking">The ids of the squads, the best first; the empty ones get no drum but keep their place.</param>
    public void Show(IReadOnlyList<string> ranking, bool winnersCheer)
    {
        m_backgroundHandler.WearMine();
        foreach (var (i, squadId) in ranking.Index())
        {
            if (PartyRoom.SquadOf(squadId) is not { } squad || squad.Players.Count + squad.LeftPlayers.Count == 0) continue;
            var podium = mPodium.Make(Node).Get<TeamPodiumInfo>()!;
            podium.Node.Active = true;
            podium.Rect.Position = new(kFirst + kApart * i, 0);
            int place = PartyRules.PlaceOf(squadId, ranking, PartyRoom.ScoreOf);
            podium.InitializePodium(squadId, place, sHeights[Math.Min(place, 4) - 1], true, winnersCheer && i == 0 ? "idle_victory" : "idle");
        }
    }
}
