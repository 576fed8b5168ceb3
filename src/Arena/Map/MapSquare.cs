using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>What stands on one square of a map; built when it first comes into view.</summary>
sealed class MapSquare(Node parent, bool glows)
{
    const float kSeeThrough = 0.45f;

    /// <summary>From the feet: whoever stands close to an upright wall loses an eye and a hand behind it.</summary>
    const float kHalfBody = 0.4f;

    /// <summary>Each shot pushes him a little: a wall at which he stands would blink.</summary>
    const float kPushed = 0.3f;

    readonly List<(MapPicture Prop, MapBush? Bush)> mProps = [];
    readonly List<(StandingPicture Picture, MapBush? Bush)> mPictures = [];
    Node? mNode;

    public bool IsWanted { get; set; }

    public void Add(MapPicture prop, MapBush? bush) => mProps.Add((prop, bush));

    public void Show()
    {
        if (mNode is null && IsWanted) Build();
        if (mNode is not null) mNode.Active = IsWanted;
    }

    /// <summary>Makes see-through what stands before somebody, and the bush he hides in.</summary>
    public void Reveal(Vector2? feet, MapBush? hiding)
    {
        foreach (var (picture, bush) in mPictures)
        {
            var beside = picture.Alpha < 1 ? kHalfBody + kPushed : kHalfBody;
            var hides = feet is { } at && (bush is not null ? bush == hiding : picture.Hides(at, beside));
            picture.FadeTowards(hides ? kSeeThrough : 1);
        }
    }

    /// <summary>Do the leaves of a bush cover this point of somebody who stands there?</summary>
    public bool HasLeavesBefore(Vector2 point, Vector2 feet)
    {
        foreach (var (picture, bush) in mPictures)
            if (bush is not null && picture.Alpha == 1 && picture.Node.Position.Y < feet.Y && picture.Hides(point)) return true;
        return false;
    }

    void Build()
    {
        mNode = new Node("Square", parent);
        foreach (var (prop, bush) in mProps)
        {
            if (StandingPicture.Make(mNode, prop, "body", "Characters") is { } body) mPictures.Add((body, bush));
            if (glows) StandingPicture.Make(mNode, prop, "glow", "Glow");
        }
    }
}
