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
        if (Node.Get<Image>()?.Sprite is not { } picture || Node.Parent?.Rect is not { } parent) return;
        var share = parent.Size / picture.Size;
        (Rect.AnchorMin, Rect.AnchorMax) = (new(0.5f), new(0.5f));
        Rect.Size = picture.Size * MathF.Max(share.X, share.Y);
        Rect.Position = default;
    }
}
