namespace Client;

/// <summary>Fills its parent with the picture and cuts off what is too much, so that no screen shows an empty edge.</summary>
public sealed class CoverParent : Component
{
    protected override void OnEnabled()
    {
        Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisabled() => Screen.Resized -= Fit;

    public void Fit()
    {
        if (Node.Parent?.Rect is not { } parent) return;
        if (Node.Get<Image>() is not { } image)
        {
            var needed = parent.Size / Rect.Size;
            Node.Scale = new(MathF.Max(needed.X, needed.Y));
            return;
        }
        if (image.Sprite is not { } picture) return;
        var share = parent.Size / picture.Size;
        (Rect.AnchorMin, Rect.AnchorMax) = (new(0.5f), new(0.5f));
        Rect.Size = picture.Size * MathF.Max(share.X, share.Y);
        Rect.Position = default;
    }
}
