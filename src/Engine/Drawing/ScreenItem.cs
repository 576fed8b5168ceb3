using SkiaSharp;

namespace Engine;

/// <summary>Something on the screen that the player reads, taps or looks at, so that other panels can avoid covering it.</summary>
/// <param name="IsFace">True for the face of a figure with everything above it, such as hair or a hat.</param>
/// <param name="Box">The area that it covers on the canvas.</param>
public readonly record struct ScreenItem(Graphic Graphic, bool IsFace, Box Box)
{
    /// <summary>Opacity up to which a graphic is ignored, since it is fading in or out.</summary>
    const float kMaxFaintOpacity = 0.3f;

    static readonly FrameParts sFrame = new();

    /// <summary>Finds the items that are visible now. Whatever lies behind a dark overlay is left out.</summary>
    public static List<ScreenItem> Now()
    {
        var parts = sFrame.Take();
        List<ScreenItem> found = [];
        // From front to back, up to the first dark overlay.
        for (int i = parts.Count - 1; i >= 0 && !parts[i].IsDarkOverlay; i--)
        {
            var part = parts[i];
            if (part.Strength <= kMaxFaintOpacity) continue;
            var place = PlaceOf(part.Graphic);
            if (place.IsEmpty) continue;
            var box = Screen.BoxOf(Painter.ToSkia(part.Placing).MapRect(place));
            // On a canvas in the world, the masks have world coordinates, so they can't be compared with the box.
            if (!part.InWorld) box = Cut(box, part.Item.Cut);
            if (box is { Width: > 0, Height: > 0 }) found.Add(new(part.Graphic, IsFace: part.Graphic is Skeleton, box));
        }
        return found;
    }

    /// <summary>The part of a box that the masks above leave visible, for instance in a list.</summary>
    static Box Cut(Box box, DrawList.Cut? cut)
    {
        for (; cut != null; cut = cut.Above)
            if (cut.Mask.Node.Rect is { } opening) box = box.Within(opening.Box);
        return box;
    }

    /// <summary>The part of a graphic that must stay visible, in drawing coordinates; empty if there is none.</summary>
    static SKRect PlaceOf(Graphic graphic) => graphic switch
    {
        // Includes the ink outline of the letters.
        Label { Text: not "" } label => SKRect.Inflate(label.Fitted.Box, label.TextStyle.Stroke, label.TextStyle.Stroke),
        Skeleton figure => figure.Head,
        Button or Toggle or InputField => graphic.Extent,
        _ => graphic.Node.Get<MustShow>() != null ? graphic.Extent : SKRect.Empty,
    };
}
