namespace Engine;

/// <summary>Allows its node and everything below it to cover other texts, buttons and faces. Otherwise <c>look</c> in drive mode reports that.</summary>
public class MayCover : Component
{
    /// <summary>Why the node may cover other elements. Only meant for readers of the template or the code.</summary>
    public string Why { get; set; } = "";

    /// <summary>True if the player's own figure may be covered too.</summary>
    public bool Me { get; set; } = true;
}
