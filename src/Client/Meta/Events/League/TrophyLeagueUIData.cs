namespace Client;

/// <summary>The pictures of a league.</summary>
public sealed class TrophyLeagueUIData
{
    public TrophyLeague League;
    public Sprite? LeagueSprite, CloseCrateSprite, OpenCrateSprite;

    /// <summary>The shield for large places, where the small one would blur.</summary>
    public Sprite? LargeSprite;

    /// <summary>Those of the lowest league for one that has none.</summary>
    public static TrophyLeagueUIData GetCrateUIData(int league)
    {
        var all = Content.Get<TrophyLeagueLooks>("TrophyLeagues")!.Leagues;
        return all.Find(look => (int)look.League == league) ?? all[0];
    }
}

/// <summary>The pictures of all leagues.</summary>
public sealed class TrophyLeagueLooks
{
    public List<TrophyLeagueUIData> Leagues = [];
}
