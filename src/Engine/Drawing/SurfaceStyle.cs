namespace Engine;

/// <summary>A style of panels, from <c>content/art/ui/styles.json</c>.</summary>
sealed record SurfaceStyle
{
    /// <summary>How the panel is drawn: <c>slab</c>, <c>card</c>, <c>plate</c>, <c>sunk</c>, <c>fill</c>, <c>switch</c> or <c>flat</c>.</summary>
    public string Kind { get; init; } = "flat";

    public Color Top { get; init; }
    public Color Bottom { get; init; }

    /// <summary>Colour of the lip below the face, which makes the panel look thick.</summary>
    public Color Lip { get; init; }

    /// <summary>Colour of the light line along the upper edge.</summary>
    public Color Light { get; init; }

    /// <summary>Colour of the outline and other dark lines.</summary>
    public Color Ink { get; init; } = new(0x1B / 255f, 0x14 / 255f, 0x30 / 255f);
    public float Outline { get; init; }
    public float Radius { get; init; }

    /// <summary>Height of the lip.</summary>
    public float Depth { get; init; }

    /// <summary>Colour of the ring around the panel, which marks the main action of a screen; null for none.</summary>
    public Color? Ring { get; init; }

    /// <summary>Colour of the slanted corner under the icon of a large menu button; null for none.</summary>
    public Color? Corner { get; init; }

    /// <summary>Colour of the dashed line inside an empty slot; null for none.</summary>
    public Color? Dashes { get; init; }

    /// <summary>True if the darker edge of a switch lies above its face, false if it lies below.</summary>
    public bool EdgeAbove { get; init; }

    /// <summary>Opacity of the slanted reflections.</summary>
    public float Gloss { get; init; }

    /// <summary>Colour of the tails of a title ribbon; null for none.</summary>
    public Color? Tail { get; init; }

    /// <summary>Colour of the folds between a title ribbon and its tails.</summary>
    public Color Fold { get; init; }

    /// <summary>Colour of the name plate on a card.</summary>
    public Color Plate { get; init; }

    /// <summary>Number of studs on the name plate that are lit, in the colour <see cref="Stud"/>.</summary>
    public int Studs { get; init; }
    public Color Stud { get; init; }

    /// <summary>Image on the upper edge of a card; empty for none.</summary>
    public string Crest { get; init; } = "";

    /// <summary>Image that fills the face of a card; empty for none.</summary>
    public string Texture { get; init; } = "";

    /// <summary>Returns the style with the translucent colours of lip, tails, folds, name plate and studs mixed with the colour of the face.</summary>
    public SurfaceStyle Shaded() => this with
    {
        Lip = Over(Lip),
        Tail = Tail is { } tail ? Over(tail) : null,
        Fold = Over(Fold),
        Plate = Over(Plate),
        Stud = Over(Stud),
    };

    Color Over(Color edge) => Color.Mix(Bottom, edge with { A = 1 }, edge.A);
}
