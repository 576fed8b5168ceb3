namespace Client;

/// <summary>Puts a picture of the world into its drawing layer.</summary>
public sealed class SetSpriteSorting : Component
{
    [Field] string sortingLayerName = "";
    [Field] int sortingOrder;

    protected override void OnCreated() => Refresh();

    public void Refresh()
    {
        if (Node.Get<Graphic>() is { } graphic) (graphic.SortLayer, graphic.SortOrder) = (sortingLayerName, sortingOrder);
    }
}
