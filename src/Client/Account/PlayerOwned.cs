namespace Client;

/// <summary>
/// One thing of the signed-in player, made when it is first asked for. The next player gets his own, so <typeparamref name="T"/> is written
/// as if there were only one player, ever. What it has begun, it ends in its Dispose; a component ends with its node.
/// </summary>
public sealed class PlayerOwned<T>(Func<T> make) : IBelonging
{
    T? mValue;
    bool mIsHeld;

    /// <summary>Nothing until somebody sets it.</summary>
    public PlayerOwned() : this(() => default!)
    {
    }

    public T Value
    {
        get
        {
            if (!mIsHeld) Value = make();
            return mValue!;
        }
        set
        {
            if (mIsHeld && !ReferenceEquals(mValue, value)) End();
            mValue = value;
            if (mIsHeld || value is null) return;
            mIsHeld = true;
            Belongings.Hold(this);
        }
    }

    object? IBelonging.Thing => mValue;

    void IBelonging.End() => End();

    void IBelonging.Forget()
    {
        mValue = default;
        mIsHeld = false;
    }

    void End()
    {
        if (mValue is IDisposable ending) ending.Dispose();
        else if (mValue is Component { Node: var node } component && component.IsAlive()) node.Destroy();
    }
}
