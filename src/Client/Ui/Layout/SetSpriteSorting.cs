namespace Client;

/// <summary>Sets the sorting layer and order of a sprite in the world.</summary>
public sealed class SetSpriteSorting : Component
{
    [Field] string sortingLayerName = "";
    [Field] int sortingOrder;

    protected override void OnCreated() => Refresh();

    public void Refresh()
    {
        if (Node.Get<Graphic>() is { } graphic)
        {
            graphic.SortLayer = sortingLayerName;
            graphic.SortOrder = sortingOrder;
        }
    }
}
