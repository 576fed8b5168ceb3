namespace Engine;

/// <summary>Tweens that run one after the other, or all at once.</summary>
sealed class TweenGroup : Tween
{
    readonly Tween[] mParts;
    readonly float[] mStartTimes;
    int mRound;

    internal TweenGroup(Tween[] parts, bool inRow) : base(target: null, LengthOf(parts, inRow), begin: null, Ease.Linear)
    {
        mParts = parts;
        mStartTimes = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            parts[i].IsPart = true;
            if (inRow && i > 0) mStartTimes[i] = mStartTimes[i - 1] + parts[i - 1].Total;
        }
    }

    internal override bool Lives
    {
        get
        {
            foreach (var part in mParts)
            {
                if (!part.Lives) return false;
            }
            return true;
        }
    }

    public override void Stop()
    {
        base.Stop();
        foreach (var part in mParts) part.Stop();
    }

    internal override void Rewind(bool putBack)
    {
        RewindParts(putBack);
        mRound = 0;
        base.Rewind(putBack);
    }

    internal override void StopPartsOf(Node target, bool finish)
    {
        if (MovesOtherThan(target)) Array.ForEach(mParts, part => part.StopPartsOf(target, finish));
        else base.StopPartsOf(target, finish);
    }

    internal override bool Moves(Node target) => Array.Exists(mParts, part => part.Moves(target));

    internal override bool MovesOtherThan(Node target) => Array.Exists(mParts, part => part.MovesOtherThan(target));

    private protected override void Show(int round, float share, LoopKind kind)
    {
        if (round != mRound)
        {
            EndRound(kind);
            mRound = round;
        }
        var isBack = IsBack(round, kind);
        // With an endless part, there is no length of which a share could be taken.
        var time = float.IsInfinity(Length) ? Time : Length * Shape(isBack ? 1 - share : share);
        if (isBack) ShowBackwards(time);
        else ShowForwards(time);
    }

    void ShowForwards(float time)
    {
        // A handler of a part may stop the whole group.
        for (var i = 0; i < mParts.Length && IsPlaying; i++)
        {
            if (time >= mStartTimes[i]) mParts[i].MoveTo(Math.Min(time - mStartTimes[i], mParts[i].Total));
        }
    }

    void ShowBackwards(float time)
    {
        // The first part comes last. If several parts change the same value, the group thereby ends at the start value of the first one.
        for (var i = mParts.Length - 1; i >= 0; i--) mParts[i].MoveBackTo(Math.Max(0, time - mStartTimes[i]));
    }

    /// <summary>Finishes a round, whose end a frame may have skipped, and prepares the parts for the next one.</summary>
    void EndRound(LoopKind kind)
    {
        bool wasBackwards = IsBack(mRound, kind);
        if (wasBackwards)
        {
            RewindParts(putBack: true);
            return;
        }
        ShowForwards(Length);
        switch (kind)
        {
            case LoopKind.Again:
                RewindParts(putBack: true);
                break;
            case LoopKind.Add:
                // The next round goes on from where the parts have ended.
                RewindParts(putBack: false);
                break;
            case LoopKind.Back:
                // The next round plays the parts backwards, from their end.
                break;
        }
    }

    void RewindParts(bool putBack)
    {
        // The first part comes last here, too, so that its start value is the one that stays.
        for (var i = mParts.Length - 1; i >= 0; i--) mParts[i].Rewind(putBack);
    }

    static float LengthOf(Tween[] parts, bool inRow)
    {
        if (parts.Length == 0) return 0;
        return inRow ? parts.Sum(p => p.Total) : parts.Max(p => p.Total);
    }
}
