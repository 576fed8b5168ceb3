/*
 * Loads the social page's featured content each time it is enabled, so a changed region or
 * reloaded configuration shows on the next visit. The list and the grid get the same streamers,
 * and each of the three views is optional, so a layout can leave some out.
 */
using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Shows the featured streamers of the player's region, and fan art.</summary>
public sealed class SocialFeatureView : Component
{
    [Field] SocialFeatureListView? streamersList, fanArtList;
    [Field] SocialFeatureGridView? streamersGrid;

    protected override void OnEnabled()
    {
        var pages = SocialPageManager.GetInstance();
        var region = QZRegionServerManager.Instance?.CurrentGameCountryISOCode ?? "";
        var streamers = pages.GetStreamerPagesForRegion(region);
        streamersList?.LoadData(ScriptLocalization.Get("Featured Streamers"), streamers);
        streamersGrid?.LoadData(ScriptLocalization.Get("Featured Streamers"), streamers);
        fanArtList?.LoadData(ScriptLocalization.Get("Fanart"), pages.FanArtPages);
    }
}
