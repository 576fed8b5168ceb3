namespace Client;

/// <summary>The player has entered or left a named place. After leaving, <see cref="Location"/> is empty.</summary>
public sealed class MapLocationEvent : CoreEvent
{
    public string Location = "";
}
