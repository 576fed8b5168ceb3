namespace Client;

/// <summary>Lays the open screens one above the other.</summary>
sealed class ScreenSorting(Node root, IReadOnlyList<PopUp> stack)
{
    /// <summary>Every screen lies above what stands in the scene itself; at 1 are the voice buttons over that, and what a match opens by itself.</summary>
    const int kLowest = 2;

    /// <summary>Later children lie higher, unless a screen has a place of its own.</summary>
    public void Update()
    {
        int next = kLowest;
        PopUp? background = null;
        foreach (var child in root.Children)
        {
            if (child.Get<PopUp>() is not { } screen || child.Get<Canvas>() is not { } canvas) continue;
            if (screen.id == ScreenId.ScreenBgId) background = screen;
            else canvas.Order = screen.overrideManagedSorting ? screen.overrideSortValue : next++;
        }
        if (background != null && stack.FirstOrDefault(screen => screen.showBg) is { } owner) PutBelow(background, owner);
    }

    /// <summary>At the same height, but earlier in the tree: nothing fits in between.</summary>
    static void PutBelow(PopUp background, PopUp owner)
    {
        int order = owner.Node.Get<Canvas>()!.Order ?? 0;
        background.overrideSortValue = order;
        background.Node.Get<Canvas>()!.Order = order;
        int from = background.Node.Index, to = owner.Node.Index;
        background.Node.Index = from < to ? to - 1 : to;
    }
}
