namespace Client;

/// <summary>The player has entered a named place, or left one. In that case <see cref="Location"/> is empty.</summary>
public sealed class MapLocationEvent : CoreEvent
{
    public string Location = "";
}
