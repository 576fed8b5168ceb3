using System.Numerics;

namespace Engine;

/// <summary>How a node behaves in a layout, and whether its size follows its content.</summary>
public class LayoutItem : Component
{
    Vector2 mMinSize;
    bool mIgnore, mFitWidth, mFitHeight;

    public Vector2 MinSize { get => mMinSize; set { mMinSize = value; Changed(); } }

    /// <summary>True if the layout of the parent leaves the node where it is.</summary>
    public bool Ignore { get => mIgnore; set { mIgnore = value; Changed(); } }

    public bool FitWidth { get => mFitWidth; set { mFitWidth = value; Changed(); } }
    public bool FitHeight { get => mFitHeight; set { mFitHeight = value; Changed(); } }

    internal bool Fits => mFitWidth || mFitHeight;

    /// <summary>Resizes the node to its content: the children of its layout, else its text.</summary>
    internal void Fit()
    {
        if (!Fits || !Enabled) return;
        var rect = Node.Rect!;
        var size = rect.RawSize;
        if (rect.Layout is { } layout)
        {
            var wanted = layout.WantedSize;
            if (mFitWidth) size.X = wanted.X;
            if (mFitHeight) size.Y = wanted.Y;
        }
        else if (Node.Get<IMeasured>() is { } content)
        {
            if (mFitWidth) size.X = content.WantedWidth;
            if (mFitHeight) size.Y = content.HeightFor(size.X);
        }
        if (mFitWidth) size.X = Math.Max(size.X, mMinSize.X);
        if (mFitHeight) size.Y = Math.Max(size.Y, mMinSize.Y);
        rect.Size = size;
    }

    protected override void OnEnabled()
    {
        Node.Rect!.Item = this;
        Changed();
    }

    protected override void OnDisabled()
    {
        if (Node.Rect is { } rect && rect.Item == this) rect.Item = null;
        LayoutPass.Changed(Node);
    }

    void Changed()
    {
        if (Node?.Rect?.Item == this) LayoutPass.Changed(Node);
    }
}
