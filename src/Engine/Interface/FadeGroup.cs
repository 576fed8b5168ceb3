namespace Engine;

/// <summary>Sets the opacity of its node and everything below it, whether widgets there react, and whether the pointer passes through.</summary>
public class FadeGroup : Component
{
    public float Alpha { get; set; } = 1;
    public bool Interactable { get; set; } = true;
    public bool Touchable { get; set; } = true;

    /// <summary>Makes the group visible and usable, or hides it and lets the pointer through.</summary>
    public void Show(bool isShown)
    {
        Alpha = isShown ? 1 : 0;
        Interactable = isShown;
        Touchable = isShown;
    }

    /// <summary>False if a group at or above the node switches its widgets off.</summary>
    internal static bool IsInteractable(Node node) => Allows(node, group => group.Interactable);

    /// <summary>False if a group at or above the node lets the pointer through.</summary>
    internal static bool IsTouchable(Node node) => Allows(node, group => group.Touchable);

    static bool Allows(Node node, Func<FadeGroup, bool> test)
    {
        for (var at = node; at != null; at = at.Parent)
        {
            if (at.Get<FadeGroup>() is { Enabled: true } group && !test(group)) return false;
        }
        return true;
    }
}
