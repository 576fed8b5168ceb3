namespace Client;

/// <summary>Dresses the list of events in the skin's looks.</summary>
public sealed class EventScreenSkinner : UISkinner
{
    [Look("EventScreenData.OverlayBG")] Graphic? overlayBG;
    [Look("EventScreenData.EventHeaderBG")] Graphic? eventHeaderBG;
    [Look("EventScreenData.EventNameBG")] Graphic? eventNameBG;
}
