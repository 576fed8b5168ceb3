namespace Client;

/// <summary>The player walked into a named place, or out of it (then the text is empty).</summary>
public sealed class MapLocationEvent : CoreEvent
{
    public string Location = "";
}
