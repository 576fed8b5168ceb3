namespace Engine;

/// <summary>Names on it and below it may lose their last letters: there is no room for more, and his figure tells who he is.</summary>
public class MayCut : Component
{
    /// <summary>The reason, for whoever wonders.</summary>
    public string Why { get; set; } = "";
}
