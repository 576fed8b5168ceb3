using SkiaSharp;

namespace Engine;

/// <summary>Something that the player reads, presses or looks at, for whoever seeks a free place in the picture.</summary>
/// <param name="IsFace">From the chin to the tip of hair or hat.</param>
/// <param name="Box">On the canvas.</param>
public readonly record struct Watched(Graphic Graphic, bool IsFace, Box Box)
{
    /// <summary>What is fainter is on its way in or out.</summary>
    const float kFaint = 0.3f;

    static readonly FrameParts sFrame = new();

    /// <summary>All that the picture shows now before its foremost veil.</summary>
    public static List<Watched> Now()
    {
        var parts = sFrame.Take();
        List<Watched> found = [];
        for (int i = parts.Count - 1; i >= 0 && !parts[i].IsVeil; i--)
        {
            if (parts[i].Strength <= kFaint || PlaceOf(parts[i].Graphic) is not { IsEmpty: false } place) continue;
            var box = Screen.BoxOf(Painter.ToSkia(parts[i].Placing).MapRect(place));
            if (!parts[i].InWorld) box = Cut(box, parts[i].Item.Cut);
            if (box is { Width: > 0, Height: > 0 }) found.Add(new(parts[i].Graphic, parts[i].Graphic is Skeleton, box));
        }
        return found;
    }

    /// <summary>What the masks above leave of it, as in a list that scrolls.</summary>
    static Box Cut(Box box, DrawList.Cut? cut)
    {
        for (; cut != null; cut = cut.Above)
            if (cut.Mask.Node.Rect is { } opening) box = box.Within(opening.Box);
        return box;
    }

    /// <summary>In the axes it draws in.</summary>
    static SKRect PlaceOf(Graphic graphic) => graphic switch
    {
        // with the ink round its letters
        Label { Text: not "" } label => SKRect.Inflate(label.Fitted.Box, label.TextStyle.Stroke, label.TextStyle.Stroke),
        Skeleton figure => figure.Head,
        Button or Toggle or InputField => graphic.Extent,
        _ => graphic.Node.Get<MustShow>() != null ? graphic.Extent : SKRect.Empty,
    };
}
