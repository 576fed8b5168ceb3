namespace Engine;

/// <summary>The numbers of one kind of text, from <c>content/art/ui/styles.json</c>.</summary>
sealed record TextStyle
{
    public int Weight { get; init; } = 700;
    public bool Italic { get; init; }
    public float Size { get; init; } = 30;
    public Color Color { get; init; } = Color.White;
    public Color Ink { get; init; } = new(0x1B / 255f, 0x14 / 255f, 0x30 / 255f);

    /// <summary>Width of the ink line round the letters, half of it outside them.</summary>
    public float Stroke { get; init; }

    /// <summary>How much lower the ink copy lies, in units or as a share of the size.</summary>
    public float Drop { get; init; }
    public float DropShare { get; init; }
    public float Spacing { get; init; }

    /// <summary>Running text: breaks its lines before it shrinks.</summary>
    public bool Flows { get; init; }
}
