namespace Engine;

/// <summary>A style of texts, from <c>content/art/ui/styles.json</c>.</summary>
sealed record TextStyle
{
    public int Weight { get; init; } = 700;
    public bool Italic { get; init; }
    public float Size { get; init; } = 30;
    public Color Color { get; init; } = Color.White;
    public Color Ink { get; init; } = new(0x1B / 255f, 0x14 / 255f, 0x30 / 255f);

    /// <summary>Width of the ink outline around the letters, half of which lies outside them.</summary>
    public float Stroke { get; init; }

    /// <summary>How far the ink copy beneath the letters is moved down, for text of the style's own size. Larger text has a larger distance.</summary>
    public float Drop { get; init; }

    /// <summary>How far the ink copy beneath the letters is moved down, as a share of the text size. If it is set, <see cref="Drop"/> doesn't count.</summary>
    public float DropShare { get; init; }

    /// <summary>Additional space between the letters, for text of the style's own size. Larger text has more space.</summary>
    public float Spacing { get; init; }

    /// <summary>True for running text, which wraps before it shrinks.</summary>
    public bool Flows { get; init; }
}
