namespace Client;

/// <summary>Stacks the names of figures that stand close together, each with its signs. The figure in front has the lowest name.</summary>
public sealed class StackedNames : Component
{
    /// <summary>Speed at which names move up and down, in units per second.</summary>
    const float kRiseSpeed = 6;

    /// <summary>Horizontal gap in units between two names, without which they would read as one.</summary>
    const float kMinGap = 0.2f;

    readonly List<ClassicFigure> mFigures = [];
    readonly List<Box> mTaken = [];
    readonly Dictionary<ClassicFigure, float> mRaisedBy = [];

    protected override void OnLateFrame()
    {
        mFigures.Clear();
        mTaken.Clear();
        foreach (var figure in GameManager.GetInstance().ClassicPeople())
            if (figure.IsNameVisible) mFigures.Add(figure);
        mFigures.Sort(FromTheFront);
        foreach (var figure in mFigures) Place(figure);
    }

    /// <summary>Moves all names back to their usual height.</summary>
    protected override void OnDisabled()
    {
        foreach (var (figure, raised) in mRaisedBy)
            if (figure.IsAlive()) Raise(figure, -raised);
        mRaisedBy.Clear();
    }

    static int FromTheFront(ClassicFigure a, ClassicFigure b)
    {
        int order = a.Node.WorldPosition.Y.CompareTo(b.Node.WorldPosition.Y);
        return order != 0 ? order : string.CompareOrdinal(a.PlayerId, b.PlayerId);
    }

    void Place(ClassicFigure figure)
    {
        float raised = mRaisedBy.GetValueOrDefault(figure);
        var current = NameAndSigns(figure);
        var unraised = current with { Y = current.Y - raised };
        float neededRise = FreeAbove(unraised, mTaken) - unraised.Y;
        mTaken.Add(new(unraised.X - kMinGap, unraised.Y + neededRise, unraised.Width + 2 * kMinGap, unraised.Height));
        float maxStep = kRiseSpeed * Clock.Delta;
        float step = Math.Clamp(neededRise - raised, -maxStep, maxStep);
        Raise(figure, step);
        mRaisedBy[figure] = raised + step;
    }

    static Box NameAndSigns(ClassicFigure figure)
    {
        var all = figure.NameLabel.Bounds;
        foreach (var sign in figure.Signs)
        {
            if (sign.GetBelow<Image>() is not { } plate) continue;
            Box bounds = plate.Bounds;
            all = Box.Between(Vector2.Min(all.Low, bounds.Low), Vector2.Max(all.High, bounds.High));
        }
        return all;
    }

    static void Raise(ClassicFigure figure, float step)
    {
        figure.NameLabel.Node.Position += new Vector2(0, step);
        foreach (var sign in figure.Signs) sign.Position += new Vector2(0, step);
    }

    /// <summary>Lower edge of the nearest free place at or above a box.</summary>
    internal static float FreeAbove(Box place, List<Box> taken)
    {
        while (true)
        {
            int met = taken.FindIndex(place.Overlaps);
            if (met < 0) return place.Y;
            place.Y = taken[met].Y + taken[met].Height;
        }
    }
}
