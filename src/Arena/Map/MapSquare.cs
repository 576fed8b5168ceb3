using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>The images that stand on one square of a map. They are created when the square first comes into view.</summary>
sealed class MapSquare(Node parent, bool glows)
{
    const float kSeeThroughAlpha = 0.45f;

    /// <summary>Half the width of a figure, in units. An image this near beside a player is faded, too, since it would hide an eye and a hand.</summary>
    const float kHalfBody = 0.4f;

    /// <summary>
    /// Added to <see cref="kHalfBody"/> while an image is see-through. Otherwise a wall beside a player would flicker with the recoil of each shot.
    /// </summary>
    const float kRecoilMargin = 0.3f;

    readonly List<(MapPicture Prop, MapBush? Bush)> mProps = [];
    readonly List<(StandingPicture Picture, MapBush? Bush)> mPictures = [];
    Node? mNode;

    public bool IsWanted { get; set; }

    public void Add(MapPicture prop, MapBush? bush) => mProps.Add((prop, bush));

    public void ShowOrHide()
    {
        if (mNode is null && IsWanted) Build();
        if (mNode is not null) mNode.Active = IsWanted;
    }

    /// <summary>Fades images that hide a figure, and makes all others opaque again.</summary>
    /// <param name="feet">Position of the figure; null if there is none.</param>
    /// <param name="hiding">The bush in which the figure stands, if any.</param>
    public void Reveal(Vector2? feet, MapBush? hiding)
    {
        foreach (var (picture, bush) in mPictures)
        {
            bool hidesFigure = feet is { } at && Hides(picture, bush, at, hiding);
            picture.FadeTowards(hidesFigure ? kSeeThroughAlpha : 1);
        }
    }

    /// <summary>Whether an image hides the figure. An image of a bush does so only if the figure stands in that bush.</summary>
    static bool Hides(StandingPicture picture, MapBush? bush, Vector2 feet, MapBush? hiding)
    {
        if (bush is not null) return bush == hiding;
        var beside = picture.Alpha < 1 ? kHalfBody + kRecoilMargin : kHalfBody;
        return picture.Hides(feet, beside);
    }

    /// <summary>Whether the leaves of an opaque bush cover a point of a figure that stands at <paramref name="feet"/>.</summary>
    public bool HasLeavesBefore(Vector2 point, Vector2 feet)
    {
        foreach (var (picture, bush) in mPictures)
        {
            bool isSolidBush = bush is not null && picture.Alpha == 1;
            bool isInFront = picture.Node.Position.Y < feet.Y;
            if (isSolidBush && isInFront && picture.Hides(point)) return true;
        }
        return false;
    }

    void Build()
    {
        mNode = new Node("Square", parent);
        foreach (var (prop, bush) in mProps)
        {
            if (StandingPicture.Make(mNode, prop, part: "body", layer: "Characters") is { } body) mPictures.Add((body, bush));
            if (glows) StandingPicture.Make(mNode, prop, part: "glow", layer: "Glow");
        }
    }
}
