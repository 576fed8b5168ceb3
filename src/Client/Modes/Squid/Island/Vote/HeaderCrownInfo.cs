using Protocol.Rooms;

namespace Client;

/// <summary>Shows the crowns of both squads. The one in the middle decides the match.</summary>
public sealed class HeaderCrownInfo : Component
{
    const int kMiddle = 2, kLastSlot = 4;

    [Field] List<Image> m_crowns = [];
    [Field] List<Node> m_EmptyCrowns = [];
    [Field] Sprite m_pumbleCrownBase = null!, m_gaurdCrownBase = null!;

    static SquidIslandData? Island => GameManager.GetInstance().GameData.Game?.SquidIslandData;

    /// <summary>True in longer matches, which have five crowns instead of three.</summary>
    static bool IsLong => Island is { MaxRounds: > 3 };

    public Vector2 PlaceOf(int slot) => m_crowns[slot].Node.WorldPosition;

    public void SetCrownInfo() => SetCrownInfo(flyingFor: PlayerRole.NONE);

    /// <summary>Shows all crowns except the winner's newest one, which has yet to fly to its slot.</summary>
    public void SetPreviousCrownInfo(PlayerRole winner) => SetCrownInfo(flyingFor: winner);

    /// <summary>Index of the slot for a squad's newest crown.</summary>
    public static int NewestSlotOf(PlayerRole squad) => SlotOf(squad, Island.GetWinCountForTeam(squad));

    /// <summary>Whether a squad has won the match with its newest crown.</summary>
    public static bool IsDeciding(PlayerRole squad) => Island.GetWinCountForTeam(squad) >= Island.CrownsToWin;

    public void UpdateCrownInforFor(int crownIndex, PlayerRole gameWonBy)
    {
        m_crowns[crownIndex].Sprite = gameWonBy == PlayerRole.PUMBLE ? m_pumbleCrownBase : m_gaurdCrownBase;
        m_crowns[crownIndex].Node.Active = gameWonBy != PlayerRole.NONE;
        SetEmptyCrownState(crownIndex, gameWonBy == PlayerRole.NONE);
    }

    void SetEmptyCrownState(int crownIndex, bool state) => m_EmptyCrowns[crownIndex].Active = state;

    void SetCrownInfo(PlayerRole flyingFor)
    {
        for (int slot = 0; slot < m_crowns.Count; slot++)
        {
            UpdateCrownInforFor(slot, PlayerRole.NONE);
            bool isOuterSlot = slot is 0 or kLastSlot;
            m_crowns[slot].Node.Parent!.Active = IsLong || !isOuterSlot;
        }
        foreach (var squad in new[] { PlayerRole.PUMBLE, PlayerRole.DEVIL })
        {
            int landed = Island.GetWinCountForTeam(squad);
            if (squad == flyingFor) landed--;
            for (int crown = 1; crown <= landed; crown++) UpdateCrownInforFor(SlotOf(squad, crown), squad);
        }
    }

    /// <summary>Index of the slot for one of a squad's crowns. Each squad fills the slots from its own side.</summary>
    /// <param name="crown">Number of the crown, from 1.</param>
    static int SlotOf(PlayerRole squad, int crown)
    {
        int firstSlot = IsLong ? 0 : 1;
        int fromEdge = Math.Clamp(firstSlot + crown - 1, 0, kMiddle);
        return squad == PlayerRole.PUMBLE ? fromEdge : kLastSlot - fromEdge;
    }
}
