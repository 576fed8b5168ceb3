using VelMora.Core.Models;
using static Client.BattlePassConstants;

namespace Client;

/// <summary>Reads the player's progress from the data of the pass. Numbers that are missing or invalid count as 0, but the level is at least 1.</summary>
public sealed class PlayerBattlePassTournamentStats(VLTournamentEntry tournamentEntry) : IBattlePassStats
{
    const string kFree = "free", kGolden = "golden";

    VLTournamentEntry tournamentEntry = tournamentEntry;

    public int BattlePassPoints => Number(BattlePassPointsId);
    public bool IsGoldPassUser => BattlePassType == kGolden;
    public int BattlePassLevel => Math.Max(1, Number(BattlePassLevelId));
    public int BattlePassFreeClaimedLevel => Number(BattlePassFreeClaimedLvlId);
    public int BattlePassGoldenClaimedLevel => Number(BattlePassGoldenClaimedLvlId);
    public string BattlePassType => Value(BattlePassTypeId) as string ?? kFree;

    public void SetTournament(VLTournamentEntry entry) => tournamentEntry = entry;

    int Number(string key) => Value(key) as int? ?? 0;
    object? Value(string key) => tournamentEntry.properties.GetValueOrDefault(key)?.valueObject;
}
