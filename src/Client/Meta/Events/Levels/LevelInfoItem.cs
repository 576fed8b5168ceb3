using System.Globalization;

namespace Client;

/// <summary>Shows a player's level and the progress to the next one.</summary>
public sealed class LevelInfoItem : Component
{
    [Field] Label m_levelText = null!;
    [Field] Slider mBar = null!;
    [Field] Label mPoints = null!;

    public void InitializeLevelInfoUI(int playerLevel, int xpPoints)
    {
        var levels = LevelManager.Instance;
        // Levels are stored from 0 on, but shown from 1.
        m_levelText.Text = (playerLevel + 1).ToString(CultureInfo.InvariantCulture);
        mPoints.Text = levels.DescribeProgress(playerLevel, xpPoints);
        mBar.SetSilently(levels.GetLevelProgressPercentFor(xpPoints));
    }
}
