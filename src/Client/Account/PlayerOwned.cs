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
            // As long as make returns null, nothing is held, and each request calls it again.
            if (!mIsHeld) Value = make();
            return mValue!;
        }
        set
        {
            if (mIsHeld) Replace(value);
            else if (value is not null) Hold(value);
        }
    }

    object? IPlayerObject.Value => mValue;

    void IPlayerObject.Release() => Release();

    void IPlayerObject.Forget()
    {
        mValue = default;
        mIsHeld = false;
    }

    void Hold(T value)
    {
        mValue = value;
        mIsHeld = true;
        PlayerObjects.Add(this);
    }

    /// <summary>Releases the held object and holds another one. If that is null, it stays null: <c>make</c> isn't called again for this player.</summary>
    void Replace(T value)
    {
        if (!ReferenceEquals(mValue, value)) Release();
        mValue = value;
    }

    void Release()
    {
        if (mValue is IDisposable disposable) disposable.Dispose();
        else if (mValue is Component component && component.IsAlive()) component.Node.Destroy();
    }
}
