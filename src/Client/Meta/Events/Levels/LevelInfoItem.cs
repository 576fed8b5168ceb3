using System.Globalization;

namespace Client;

/// <summary>A player's level and how far he has come in it.</summary>
public sealed class LevelInfoItem : Component
{
    [Field] Label mLevel = null!;
    [Field] Slider mBar = null!;
    [Field] Label mPoints = null!;

    public void InitializeLevelInfoUI(int playerLevel, int xpPoints)
    {
        var levels = LevelManager.Instance.LevelConfigData;
        int start = levels.GetStartXPValueFor(playerLevel), needed = Math.Max(1, levels.GetEndXPValueFor(playerLevel) - start + 1);
        int earned = Math.Clamp(xpPoints - start, 0, needed);
        // The record counts from 0.
        mLevel.Text = (playerLevel + 1).ToString(CultureInfo.InvariantCulture);
        mPoints.Text = string.Create(CultureInfo.InvariantCulture, $"{earned} / {needed}");
        mBar.SetSilently(earned / (float)needed);
    }
}
