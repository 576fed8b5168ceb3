namespace VelMora;

/// <summary>A set of guided tours through the menus, in the order in which they are offered.</summary>
public class TutorialSettingsInfo
{
    public Tutorial[] tutorials { get; set; } = [];
    public string id { get; set; } = "";
}
