/*
 * Reads one game entry, changing only the properties whose keys are present. SquidIslandData fills
 * a new instance for each entry, so there a missing key means the default, such as NONE or no
 * votes.
 */
namespace Protocol.Rooms;

/// <summary>A game that the island players vote on or have played.</summary>
public sealed class SquidIslandGameData
{
    public const string SRGAME = "srg";
    public const string VOTES = "vts";
    public const string WONBY = "wby";

    public SquidGameType Game { get; set; }
    public List<string> Votes { get; set; } = [];
    public PlayerRole WonBy { get; set; }

    public SquidIslandGameData WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(SRGAME)) Game = (SquidGameType)sfsObj.GetByte(SRGAME);
        if (sfsObj.Has(VOTES)) Votes = [.. sfsObj.GetTexts(VOTES) ?? []];
        if (sfsObj.Has(WONBY)) WonBy = (PlayerRole)sfsObj.GetByte(WONBY);
        return this;
    }
}
