using Api;
using Protocol;

namespace Server;

/// <summary>Presents the season pass and the trophy road as tournaments, which is how clients know them.</summary>
public sealed class Tournaments(GameContent content, SeasonPass pass, League league)
{
    const string kLevels = "levels";

    /// <summary>The player's season passes and the trophy road. If types are given, only those are returned.</summary>
    public IEnumerable<TournamentEntry> Open(GameRecord game, IReadOnlyCollection<TournamentType> types, long now)
    {
        if (types.Count == 0 || types.Contains(TournamentType.Battlepass))
        {
            // Gives the player the pass for the present season, if the season has just changed.
            pass.Progress(game, now);
            foreach (var progress in pass.Open(game))
                yield return DescribePass(progress);
        }
        if (types.Count == 0 || types.Contains(TournamentType.League))
            yield return DescribeRoad(now);
    }

    /// <summary>The level table of the season pass or the trophy road; null for anything else.</summary>
    public TournamentConfig? ConfigOf(string id, string config, long now)
    {
        var isPass = pass.IsId(id);
        var isRoad = id == league.IdAt(now);
        if (config != kLevels || !(isPass || isRoad))
            return null;
        var table = content.Rules.Find(isPass ? "pass" : "league");
        // The levels of the trophy road contain its id, still without the number of the season.
        return new TournamentConfig
        {
            TournamentId = id,
            ConfigId = config,
            Data = table.GetProperty(kLevels).GetRawText().Replace(league.Rules.Id, league.IdAt(now)),
        };
    }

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
