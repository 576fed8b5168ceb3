namespace Client;

/// <summary>Applies the skin to the list of events.</summary>
public sealed class EventScreenSkinner : UISkinner
{
    [Look("EventScreenData.OverlayBG")] Graphic? overlayBG;
    [Look("EventScreenData.EventHeaderBG")] Graphic? eventHeaderBG;
    [Look("EventScreenData.EventNameBG")] Graphic? eventNameBG;
}
