namespace Engine;

/// <summary>Reuses lists for temporary results, so that they create no garbage.</summary>
static class ListPool<T>
{
    static readonly Stack<List<T>> sFree = new();

    internal static List<T> Take() => sFree.TryPop(out var list) ? list : [];

    internal static void Return(List<T> list)
    {
        list.Clear();
        sFree.Push(list);
    }
}
