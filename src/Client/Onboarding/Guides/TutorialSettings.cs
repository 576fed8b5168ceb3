using VelMora;

namespace Client;

/// <summary>A set of guided tours through the menus, in the order in which they are offered.</summary>
public sealed class TutorialSettings
{
    public string id { get; set; } = "";
    public Tutorial[] tutorials { get; set; } = [];
}
