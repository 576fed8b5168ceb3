using VelMora;

namespace Client;

/// <summary>The guided tours through the menus.</summary>
public sealed class TutorialSettings
{
    public string id { get; set; } = "";
    public Tutorial[] tutorials { get; set; } = [];
}
