using Api;
using Protocol;

namespace Server;

/// <summary>Presents the season pass and the trophy road as tournaments, which is how clients know them.</summary>
public sealed class Tournaments(GameContent content, SeasonPass pass, League league)
{
    const string kLevels = "levels";

    /// <summary>
    /// The player's season passes and the trophy road. If types are given, only those are returned. If the season has changed, the player first gets the pass
    /// for the new one.
    /// </summary>
    public List<TournamentEntry> Open(GameRecord game, IReadOnlyCollection<TournamentType> types, long now)
    {
        var entries = new List<TournamentEntry>();
        if (types.Count == 0 || types.Contains(TournamentType.Battlepass))
        {
            pass.UpdateSeason(game, now);
            entries.AddRange(pass.Open(game).Select(DescribePass));
        }
        if (types.Count == 0 || types.Contains(TournamentType.League))
            entries.Add(DescribeRoad(now));
        return entries;
    }

    /// <summary>The level table of the season pass or the trophy road; null for anything else.</summary>
    public TournamentConfig? ConfigOf(string id, string config, long now)
    {
        if (config != kLevels || LevelsOf(id, now) is not { } levels)
            return null;
        return new TournamentConfig { TournamentId = id, ConfigId = config, Data = levels };
    }

    /// <summary>The level table as JSON; null if the id is neither that of a season pass nor that of the present trophy road.</summary>
    string? LevelsOf(string id, long now)
    {
        if (pass.IsId(id))
            return LevelTable("pass");
        if (id != league.IdAt(now))
            return null;
        // The levels of the trophy road contain its id, still without the number of the season.
        return LevelTable("league").Replace(league.Rules.Id, id);
    }

    string LevelTable(string rules) => content.Rules.Find(rules).GetProperty(kLevels).GetRawText();

    TournamentEntry DescribePass(PassProgress progress)
    {
        var season = pass.SeasonOf(progress);
        return new TournamentEntry
        {
            Id = pass.IdOf(season.Number),
            Type = (int)TournamentType.Battlepass,
            Title = pass.Rules.Title,
            StartTime = season.Start,
            EndTime = season.End,
            GraceTime = season.End + pass.Rules.Grace,
            IsJoined = true,
            Properties =
            {
                ["bppt"] = new Value { IntValue = progress.Points },
                ["bplvl"] = new Value { IntValue = progress.Level },
                ["bptp"] = new Value { StringValue = progress.IsGolden ? "golden" : "free" },
                ["bpfc"] = new Value { IntValue = progress.Free.Claimed },
                ["bpgc"] = new Value { IntValue = progress.Golden.Claimed },
            },
            DataAsJson = Json.Write(PassData(season)),
        };
    }

    Dictionary<string, object> PassData(Season season)
    {
        var data = new Dictionary<string, object>
        {
            ["stages"] = pass.Rules.Stages.Select(stage => new Dictionary<string, object>
            {
                ["no"] = stage.No,
                ["st"] = season.Start + stage.OpensAfter,
                ["et"] = season.End,
                ["tg"] = pass.TagOf(stage, season),
            }).ToList(),
            ["tiers"] = content.Rules.Find("pass").GetProperty("tiers"),
        };
        foreach (var board in content.Rules.Find("pass").GetProperty("boards").EnumerateObject())
            data[board.Name] = board.Value;
        return data;
    }

    TournamentEntry DescribeRoad(long now)
    {
        var season = league.Season(now);
        return new TournamentEntry
        {
            Id = league.IdAt(now),
            Type = (int)TournamentType.League,
            Title = league.Rules.Title,
            StartTime = season.Start,
            EndTime = season.End,
            GraceTime = season.End,
            IsJoined = true,
        };
    }
}
