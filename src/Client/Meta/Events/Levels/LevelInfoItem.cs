using System.Globalization;

namespace Client;

/// <summary>A player's level and how far he has come in it.</summary>
public sealed class LevelInfoItem : Component
{
    [Field] Label m_levelText = null!;
    [Field] Slider mBar = null!;
    [Field] Label mPoints = null!;

    public void InitializeLevelInfoUI(int playerLevel, int xpPoints)
    {
        var levels = LevelManager.Instance;
        // The record counts from 0.
        m_levelText.Text = (playerLevel + 1).ToString(CultureInfo.InvariantCulture);
        mPoints.Text = levels.DescribeProgress(playerLevel, xpPoints);
        mBar.SetSilently(levels.GetLevelProgressPercentFor(xpPoints));
    }
}
