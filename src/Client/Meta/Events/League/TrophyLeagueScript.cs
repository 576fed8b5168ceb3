using System.Globalization;

namespace Client;

/// <summary>The badge of a player's league, with his division and the way to the next.</summary>
public sealed class TrophyLeagueScript : Component
{
    [Field] Image mIcon = null!;
    [Field] Label mDivision = null!;
    [Field] Slider? mBar;
    /// <summary>From the lowest league to the highest.</summary>
    [Field] List<Sprite> _leagueUIDataList = [];

    public void SetOrUpdateLeagueData(int league, int division, int xp, int startXp, int endXp)
    {
        mIcon.Sprite = _leagueUIDataList[Math.Clamp(league, 0, _leagueUIDataList.Count - 1)];
        mDivision.Text = division == 0 ? "" : division.ToString(CultureInfo.InvariantCulture);
        mBar?.SetSilently(Math.Clamp((xp - startXp) / (float)Math.Max(1, endXp - startXp + 1), 0, 1));
    }
}
