using System.Globalization;

namespace Client;

/// <summary>Badge of a trophy league with the number of a division. Some badges also show the league's name or the progress to the next division.</summary>
public sealed class TrophyLeagueScript : Component
{
    const float kMaxSmallIconWidth = 160;

    [Field] Image mIcon = null!;
    [Field] Label mDivision = null!;
    [Field] Label? mLeague;
    [Field] Slider? mBar;

    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    /// <param name="division">Division within the league, counted from 1; 0 shows none.</param>
    public void SetOrUpdateLeagueData(int league, int division)
    {
        var images = TrophyLeagueUIData.GetCrateUIData(league);
        mIcon.Sprite = mIcon.Rect.Size.X > kMaxSmallIconWidth ? images.LargeSprite : images.LeagueSprite;
        string shown = division == 0 ? "" : division.ToString(CultureInfo.InvariantCulture);
        mDivision.Text = mLeague == null ? shown : "";
        if (mLeague != null) mLeague.Text = $"{ScriptLocalization.Get(Settings.GetTrophyLeagueName(league)).ToUpperInvariant()} {shown}".TrimEnd();
    }

    /// <param name="division">Division counted from 0 across all leagues, as on the server.</param>
    /// <param name="endXp">Highest number of trophies that still belongs to the division.</param>
    public void SetOrUpdateLeagueData(int league, int division, int xp, int startXp, int endXp)
    {
        SetOrUpdateLeagueData(league, Settings.GetTrophyLeagueDivisionValue(division));
        float gained = xp - startXp;
        int needed = Math.Max(1, endXp - startXp + 1);
        mBar?.SetSilently(Math.Clamp(gained / needed, 0, 1));
    }
}
