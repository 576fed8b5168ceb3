using Api;

namespace Client;

/// <summary>The event that a popup tells about.</summary>
public sealed class EventPopupScreenInputData : ScreenInputData
{
    public required EventEntry EventEntry;
}
