using Client;
using VelMora.Core;

namespace VelMora.UI;

/// <summary>Videos on the sets that stand on the fridge, and players' pictures under its magnets.</summary>
public sealed class SocialFeatureView : Component
{
    [Field] SocialFeatureListView streamersList = null!, fanArtList = null!;

    protected override void OnEnabled()
    {
        var pages = SocialPageManager.GetInstance();
        var region = QZRegionServerManager.Instance?.CurrentGameCountryISOCode ?? "";
        streamersList.LoadData(ScriptLocalization.Get("Featured Streamers"), pages.GetStreamerPagesForRegion(region));
        fanArtList.LoadData(ScriptLocalization.Get("Fanart"), pages.FanArtPages);
    }
}
