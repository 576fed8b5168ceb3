using System.Globalization;

namespace Client;

/// <summary>The player's level on a star beside his portrait; a beginner has none.</summary>
public sealed class PlayerLevelStar : Component
{
    [Field] Node mStar = null!;
    [Field] Label mLevel = null!;

    protected override void OnEnabled()
    {
        GameManager.GetInstance().OnProfileStatsUpdated += Show;
        Show(new ProfileStats(VLSDKManager.CurrentPlayerGame));
    }

    protected override void OnDisabled() => GameManager.GetInstance().OnProfileStatsUpdated -= Show;

    void Show(ProfileStats stats)
    {
        int level = stats.GetPlayerLevel();
        mStar.Active = level > 0;
        mLevel.Text = level.ToString(CultureInfo.InvariantCulture);
    }
}
