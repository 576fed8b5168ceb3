namespace Client;

/// <summary>The images of a trophy league.</summary>
public sealed class TrophyLeagueUIData
{
    public TrophyLeague League;
    public Sprite? LeagueSprite, CloseCrateSprite, OpenCrateSprite;

    /// <summary>The league's shield in a higher resolution, for places where <see cref="LeagueSprite"/> would look blurred.</summary>
    public Sprite? LargeSprite;

    /// <summary>Returns the images of a league, or those of the lowest league if it has none.</summary>
    public static TrophyLeagueUIData GetCrateUIData(int league)
    {
        var all = Content.Get<TrophyLeagueLooks>("TrophyLeagues")!.Leagues;
        return all.Find(images => (int)images.League == league) ?? all[0];
    }
}

/// <summary>The images of all trophy leagues.</summary>
public sealed class TrophyLeagueLooks
{
    public List<TrophyLeagueUIData> Leagues = [];
}
