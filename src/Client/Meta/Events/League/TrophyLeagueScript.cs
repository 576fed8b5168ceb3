using System.Globalization;

namespace Client;

/// <summary>The badge of a player's league, with his division and the way to the next.</summary>
public sealed class TrophyLeagueScript : Component
{
    const float kLarge = 160;

    [Field] Image mIcon = null!;
    [Field] Label mDivision = null!;
    [Field] Label? mLeague;
    [Field] Slider? mBar;

    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    /// <param name="division">As players know it, from 1 in each league; 0 shows none.</param>
    public void SetOrUpdateLeagueData(int league, int division)
    {
        var look = TrophyLeagueUIData.GetCrateUIData(league);
        mIcon.Sprite = mIcon.Rect.Size.X > kLarge ? look.LargeSprite : look.LeagueSprite;
        string shown = division == 0 ? "" : division.ToString(CultureInfo.InvariantCulture);
        mDivision.Text = mLeague == null ? shown : "";
        if (mLeague != null) mLeague.Text = $"{ScriptLocalization.Get(Settings.GetTrophyLeagueName(league)).ToUpperInvariant()} {shown}".TrimEnd();
    }

    /// <param name="division">As the server counts, through all leagues.</param>
    public void SetOrUpdateLeagueData(int league, int division, int xp, int startXp, int endXp)
    {
        SetOrUpdateLeagueData(league, Settings.GetTrophyLeagueDivisionValue(division));
        mBar?.SetSilently(Math.Clamp((xp - startXp) / (float)Math.Max(1, endXp - startXp + 1), 0, 1));
    }
}
