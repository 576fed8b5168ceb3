namespace Engine;

/// <summary>The numbers of one kind of surface, from <c>content/art/ui/styles.json</c>.</summary>
sealed record SurfaceStyle
{
    public string Kind { get; init; } = "flat";
    public Color Top { get; init; }
    public Color Bottom { get; init; }
    public Color Lip { get; init; }

    /// <summary>The line along the upper edge.</summary>
    public Color Light { get; init; }
    public Color Ink { get; init; } = new(0x1B / 255f, 0x14 / 255f, 0x30 / 255f);
    public float Outline { get; init; }
    public float Radius { get; init; }
    public float Depth { get; init; }

    /// <summary>"Touch me now": a pale ring outside the outline.</summary>
    public Color? Ring { get; init; }

    /// <summary>The slanted corner under the icon of a large menu button.</summary>
    public Color? Corner { get; init; }

    /// <summary>Dashed line inside an empty slot.</summary>
    public Color? Dashes { get; init; }

    /// <summary>Strength of the slanted reflections.</summary>
    public float Gloss { get; init; }

    /// <summary>The tails of a title ribbon, and their folds.</summary>
    public Color? Tail { get; init; }
    public Color Fold { get; init; }

    /// <summary>Under the name on a card.</summary>
    public Color Plate { get; init; }
    public int Studs { get; init; }
    public Color Stud { get; init; }
    public string Crest { get; init; } = "";
    public string Texture { get; init; } = "";

    /// <summary>Edges and signs that let the face through take its shade, whatever its colour.</summary>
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
