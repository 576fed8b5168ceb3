using System.Globalization;

namespace Client;

/// <summary>Shows the player's level on a star beside the portrait.</summary>
public sealed class PlayerLevelStar : Component
{
    [Field] Label mLevel = null!;

    protected override void OnEnabled()
    {
        GameManager.GetInstance().OnProfileStatsUpdated += Show;
        Show(ProfileStats.Mine);
    }

    protected override void OnDisabled() => GameManager.GetInstance().OnProfileStatsUpdated -= Show;

    // Stored levels start at 0.
    void Show(ProfileStats stats) => mLevel.Text = (stats.GetPlayerLevel() + 1).ToString(CultureInfo.InvariantCulture);
}
