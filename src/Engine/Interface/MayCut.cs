namespace Engine;

/// <summary>
/// Allows names on and below its node to be shortened to a few letters, and images to be cut off by a list. Otherwise <c>look</c> in drive mode reports that.
/// </summary>
public class MayCut : Component
{
    /// <summary>Why the name or image may be cut off, for readers of the template or the code.</summary>
    public string Why { get; set; } = "";
}
