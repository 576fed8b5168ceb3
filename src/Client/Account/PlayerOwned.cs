namespace Client;

/// <summary>
/// One object of the signed-in player, made when first requested. The next player gets a new one, so <typeparamref name="T"/> can be written as
/// if there were only ever one player. When the player changes, a disposable object is disposed of, and a component is destroyed with its node.
/// </summary>
public sealed class PlayerOwned<T>(Func<T> make) : IPlayerObject
{
    T? mValue;

    /// <summary>True while <see cref="PlayerObjects"/> contains this object.</summary>
    bool mIsHeld;

    /// <summary>Creates no object. <see cref="Value"/> is the default of <typeparamref name="T"/> until it is set.</summary>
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
            if (mIsHeld && !ReferenceEquals(mValue, value)) Release();
            mValue = value;
            // As long as make returns null, it is called again for each request.
            if (mIsHeld || value is null) return;
            mIsHeld = true;
            PlayerObjects.Add(this);
        }
    }

    object? IPlayerObject.Value => mValue;

    void IPlayerObject.Release() => Release();

    void IPlayerObject.Forget()
    {
        mValue = default;
        mIsHeld = false;
    }

    void Release()
    {
        if (mValue is IDisposable disposable) disposable.Dispose();
        else if (mValue is Component { Node: var node } component && component.IsAlive()) node.Destroy();
    }
}
