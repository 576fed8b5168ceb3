namespace Engine;

/// <summary>The enabled components that receive one kind of call. New ones are added at the end.</summary>
/// <remarks>Removing leaves a gap until the next <see cref="Pack"/>, so that the list may change during a loop over it.</remarks>
sealed class CallList(int listNumber)
{
    Component?[] mItems = new Component?[64];
    int mGaps;

    internal int Count { get; private set; }
    internal Component? this[int index] => mItems[index];

    internal void Add(Component component)
    {
        if (Count == mItems.Length) Array.Resize(ref mItems, Count * 2);
        component.ListSlots[listNumber] = Count;
        mItems[Count] = component;
        Count++;
    }

    internal void Remove(Component component)
    {
        mItems[component.ListSlots[listNumber]] = null;
        mGaps++;
    }

    internal void Pack()
    {
        if (mGaps == 0) return;
        var kept = 0;
        for (var i = 0; i < Count; i++)
        {
            if (mItems[i] is not { } component) continue;
            component.ListSlots[listNumber] = kept;
            mItems[kept] = component;
            kept++;
        }
        Array.Clear(mItems, kept, Count - kept);
        Count = kept;
        mGaps = 0;
    }

    /// <summary>Sorts the components. Uses insertion sort, since the list is nearly in order already.</summary>
    internal void Sort(Comparison<Component> order)
    {
        Pack();
        for (var i = 1; i < Count; i++)
        {
            var component = mItems[i]!;
            var at = i;
            while (at > 0 && order(mItems[at - 1]!, component) > 0)
            {
                mItems[at] = mItems[at - 1];
                mItems[at]!.ListSlots[listNumber] = at;
                at--;
            }
            mItems[at] = component;
            component.ListSlots[listNumber] = at;
        }
    }
}
