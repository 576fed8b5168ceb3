namespace Engine;

/// <summary>Lists for a moment's work, so that a steady frame makes no garbage.</summary>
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
