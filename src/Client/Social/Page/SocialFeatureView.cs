using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Videos on the sets that stand on the fridge, and players' pictures under its magnets.</summary>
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
