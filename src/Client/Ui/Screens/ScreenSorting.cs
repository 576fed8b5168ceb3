namespace Client;

/// <summary>Sets the sorting order of the open screens.</summary>
/// <param name="stack">The open screens, the topmost first.</param>
sealed class ScreenSorting(Node root, IReadOnlyList<PopUp> stack)
{
    /// <summary>Lowest order of a screen that has none of its own. Order 1 is left to the voice buttons and to panels of the match.</summary>
    const int kLowestOrder = 2;

    /// <summary>
    /// Places later children above earlier ones, except for screens with a sorting order of their own. The shared background is placed right below the topmost
    /// screen that needs it.
    /// </summary>
    public void Update()
    {
        int next = kLowestOrder;
        PopUp? background = null;
        foreach (var child in root.Children)
        {
            if (child.Get<PopUp>() is not { } screen || child.Get<Canvas>() is not { } canvas) continue;
            if (screen.id == ScreenId.ScreenBgId) background = screen;
            else if (screen.overrideManagedSorting) canvas.Order = screen.overrideSortValue;
            else
            {
                canvas.Order = next;
                next++;
            }
        }
        if (background != null && stack.FirstOrDefault(screen => screen.showBg) is { } owner) PutBelow(background, owner);
    }

    /// <summary>Places the background right below a screen: with the same order, but earlier in the tree, so that nothing fits in between.</summary>
    static void PutBelow(PopUp background, PopUp owner)
    {
        int order = owner.Node.Get<Canvas>()!.Order ?? 0;
        background.Node.Get<Canvas>()!.Order = order;
        // Keeps the field equal to the canvas. Nothing depends on it, since Update never sorts the background by this value.
        background.overrideSortValue = order;
        int from = background.Node.Index;
        int to = owner.Node.Index;
        // If the background comes before the screen, taking it out lowers the index of the screen by 1.
        background.Node.Index = from < to ? to - 1 : to;
    }
}
