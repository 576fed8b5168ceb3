namespace Client;

/// <summary>Where some stand close together their names stand one above the other: who stands in front has the lowest.</summary>
public sealed class StackedNames : Component
{
    /// <summary>Units a second.</summary>
    const float kRises = 6;

    /// <summary>Two names closer than that read as one.</summary>
    const float kApart = 0.2f;

    readonly List<ClassicFigure> mPeople = [];
    readonly List<Box> mTaken = [];
    readonly Dictionary<Node, float> mRisen = [];

    protected override void OnLateFrame()
    {
        mPeople.Clear();
        mTaken.Clear();
        foreach (var figure in GameManager.GetInstance().ClassicPeople())
            if (figure.IsKnown) mPeople.Add(figure);
        mPeople.Sort(FromTheFront);
        foreach (var figure in mPeople) Place(figure.NameLabel);
    }

    /// <summary>Each back to where it hangs alone.</summary>
    protected override void OnDisabled()
    {
        foreach (var (name, risen) in mRisen)
            if (name.IsAlive()) name.Position -= new Vector2(0, risen);
        mRisen.Clear();
    }

    static int FromTheFront(ClassicFigure a, ClassicFigure b) =>
        a.Node.WorldPosition.Y.CompareTo(b.Node.WorldPosition.Y) is not 0 and var order ? order : string.CompareOrdinal(a.PlayerId, b.PlayerId);

    void Place(Label name)
    {
        float risen = mRisen.GetValueOrDefault(name.Node);
        var place = name.Bounds with { Y = name.Bounds.Y - risen };
        float rises = FreeAbove(place, mTaken) - place.Y;
        mTaken.Add(new(place.X - kApart, place.Y + rises, place.Width + 2 * kApart, place.Height));
        float step = Math.Clamp(rises - risen, -kRises * Clock.Delta, kRises * Clock.Delta);
        name.Node.Position += new Vector2(0, step);
        mRisen[name.Node] = risen + step;
    }

    /// <summary>The lowest height from its own upwards at which it meets none of those.</summary>
    internal static float FreeAbove(Box place, List<Box> taken)
    {
        while (taken.FindIndex(place.Overlaps) is >= 0 and var met) place.Y = taken[met].Y + taken[met].Height;
        return place.Y;
    }
}
