using VelMora.Core.Models;

namespace Client;

/// <summary>A player's progress in a season pass.</summary>
public interface IBattlePassStats
{
    int BattlePassPoints { get; }
    bool IsGoldPassUser { get; }

    /// <summary>The level that the player has reached, starting at 1.</summary>
    int BattlePassLevel { get; }

    /// <summary>The highest level whose free reward was claimed; 0 if there is none.</summary>
    int BattlePassFreeClaimedLevel { get; }
    int BattlePassGoldenClaimedLevel { get; }
    string BattlePassType { get; }

    void SetTournament(VLTournamentEntry entry);
}
