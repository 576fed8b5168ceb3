namespace VelMora;

/// <summary>One guided tour through the menus.</summary>
public sealed class Tutorial
{
    public string id { get; set; } = "";
}
