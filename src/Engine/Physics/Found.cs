namespace Engine;

/// <summary>What a search has found, for one <c>foreach</c>; then the array lets go of it, or it would keep its whole scene in memory.</summary>
public ref struct Found(Collider[] colliders, int count)
{
    int mPassed;

    public readonly Collider Current => colliders[mPassed - 1];

    public readonly Found GetEnumerator() => this;

    public bool MoveNext() => mPassed++ < count;

    public readonly void Dispose() => Array.Clear(colliders, 0, count);
}
