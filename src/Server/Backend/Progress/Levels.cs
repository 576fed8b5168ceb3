using System.Text.Json.Serialization;
using Protocol;

namespace Server;

/// <summary>The levels of players, which rise with experience and unlock items.</summary>
public sealed class Levels(GameContent content)
{
    readonly List<Level> _levels = GameContent.As<List<Level>>(content.Config("jsons/zor_level").GetProperty("zor_level"), "zor_level");

    public void AddExperience(GameRecord game, int points)
    {
        game.Count(PlayerStatistics.EXPERIENCE, points);
        var reached = _levels.Last(level => level.From <= game.Statistic(PlayerStatistics.EXPERIENCE)).Number;
        // Earlier levels are included, since items may have been added to them after the player reached them.
        foreach (var item in _levels.Where(level => level.Number <= reached).SelectMany(level => level.Opens.Free.Concat(level.Opens.Paid)))
            GameRecord.AddOnce(game.Unlocked, item);
        game.Statistics[PlayerStatistics.LEVEL] = reached;
    }

    /// <summary>The level that gives an item for free; null if none does.</summary>
    public int? LevelGiving(string item) => _levels.Find(level => level.Opens.Free.Contains(item))?.Number;

    /// <summary>Whether the player's level is high enough to buy the item. Items that no level unlocks are always for sale.</summary>
    public bool IsForSale(GameRecord game, string item)
    {
        var needed = _levels.Find(level => level.Opens.Paid.Contains(item));
        return needed is null || game.Statistic(PlayerStatistics.LEVEL) >= needed.Number;
    }

    sealed record Level(
        [property: JsonPropertyName("lvl")] int Number,
        [property: JsonPropertyName("xf")] int From,
        [property: JsonPropertyName("ui")] Opening Opens);

    sealed record Opening(List<string> Free, List<string> Paid);
}
