namespace Client;

/// <summary>Fits the size of its node so that it covers the whole parent, whatever the shape of the window.</summary>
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
            var nodeScale = parent.Size / Rect.Size;
            Node.Scale = new(MathF.Max(nodeScale.X, nodeScale.Y));
            return;
        }
        if (image.Sprite is not { } picture) return;
        var scale = parent.Size / picture.Size;
        Rect.AnchorMin = new(0.5f);
        Rect.AnchorMax = new(0.5f);
        Rect.Size = picture.Size * MathF.Max(scale.X, scale.Y);
        Rect.Position = default;
    }
}
