namespace Client;

/// <summary>The player has entered or left a named place. Outside of all such places, <see cref="Location"/> is empty.</summary>
public sealed class MapLocationEvent : CoreEvent
{
    public string Location = "";
}
