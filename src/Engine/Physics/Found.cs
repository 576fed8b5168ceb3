namespace Engine;

/// <summary>Results of a query, for one <c>foreach</c>. Afterwards the array is cleared, since it would otherwise keep the whole scene in memory.</summary>
public ref struct Found(Collider[] colliders, int count)
{
    int mPassed;

    public readonly Collider Current => colliders[mPassed - 1];

    public readonly Found GetEnumerator() => this;

    public bool MoveNext()
    {
        if (mPassed == count) return false;
        mPassed++;
        return true;
    }

    public readonly void Dispose() => Array.Clear(colliders, 0, count);
}
