namespace Client;

/// <summary>Where some stand close together their names stand one above the other, each with its signs: who stands in front has the lowest.</summary>
public sealed class StackedNames : Component
{
    /// <summary>Units a second.</summary>
    const float kRises = 6;

    /// <summary>Two names closer than that read as one.</summary>
    const float kApart = 0.2f;

    readonly List<ClassicFigure> mPeople = [];
    readonly List<Box> mTaken = [];
    readonly Dictionary<ClassicFigure, float> mRisen = [];

    protected override void OnLateFrame()
    {
        mPeople.Clear();
        mTaken.Clear();
        foreach (var figure in GameManager.GetInstance().ClassicPeople())
            if (figure.IsKnown) mPeople.Add(figure);
        mPeople.Sort(FromTheFront);
        foreach (var figure in mPeople) Place(figure);
    }

    /// <summary>Each back to where it hangs alone.</summary>
    protected override void OnDisabled()
    {
        foreach (var (figure, risen) in mRisen)
            if (figure.IsAlive()) Raise(figure, -risen);
        mRisen.Clear();
    }

    static int FromTheFront(ClassicFigure a, ClassicFigure b) =>
        a.Node.WorldPosition.Y.CompareTo(b.Node.WorldPosition.Y) is not 0 and var order ? order : string.CompareOrdinal(a.PlayerId, b.PlayerId);

    void Place(ClassicFigure figure)
    {
        float risen = mRisen.GetValueOrDefault(figure);
        var all = NameAndSigns(figure);
        var place = all with { Y = all.Y - risen };
        float rises = FreeAbove(place, mTaken) - place.Y;
        mTaken.Add(new(place.X - kApart, place.Y + rises, place.Width + 2 * kApart, place.Height));
        float step = Math.Clamp(rises - risen, -kRises * Clock.Delta, kRises * Clock.Delta);
        Raise(figure, step);
        mRisen[figure] = risen + step;
    }

    static Box NameAndSigns(ClassicFigure figure)
    {
        var all = figure.NameLabel.Bounds;
        foreach (var sign in figure.Signs)
            if (sign.GetBelow<Image>() is { Bounds: var plate }) all = Box.Between(Vector2.Min(all.Low, plate.Low), Vector2.Max(all.High, plate.High));
        return all;
    }

    static void Raise(ClassicFigure figure, float step)
    {
        figure.NameLabel.Node.Position += new Vector2(0, step);
        foreach (var sign in figure.Signs) sign.Position += new Vector2(0, step);
    }

    /// <summary>The lowest height from its own upwards at which it meets none of those.</summary>
    internal static float FreeAbove(Box place, List<Box> taken)
    {
        while (taken.FindIndex(place.Overlaps) is >= 0 and var met) place.Y = taken[met].Y + taken[met].Height;
        return place.Y;
    }
}
