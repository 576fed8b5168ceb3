using VelMora.Core.Models;

namespace Client;

/// <summary>How far a player has come in a pass.</summary>
public interface IBattlePassStats
{
    int BattlePassPoints { get; }
    bool IsGoldPassUser { get; }

    /// <summary>From 1.</summary>
    int BattlePassLevel { get; }

    /// <summary>The highest level whose free reward was taken, 0 before the first.</summary>
    int BattlePassFreeClaimedLevel { get; }
    int BattlePassGoldenClaimedLevel { get; }
    string BattlePassType { get; }

    void SetTournament(VLTournamentEntry entry);
}
