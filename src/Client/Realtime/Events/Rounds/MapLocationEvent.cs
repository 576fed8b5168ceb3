namespace Client;

/// <summary>The player has entered a named place, or left it. <see cref="Location"/> is then empty.</summary>
public sealed class MapLocationEvent : CoreEvent
{
    public string Location = "";
}
