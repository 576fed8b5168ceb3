namespace Engine;

/// <summary>The switched-on components that want one kind of call, in the order in which they were switched on.</summary>
/// <remarks>Removing leaves a hole until the next <see cref="Pack"/>, so that the list may change while it is walked.</remarks>
sealed class CallList(int number)
{
    Component?[] mItems = new Component?[64];
    int mHoles;

    internal int Count { get; private set; }
    internal Component? this[int index] => mItems[index];

    internal void Add(Component component)
    {
        if (Count == mItems.Length) Array.Resize(ref mItems, Count * 2);
        component.ListSlots[number] = Count;
        mItems[Count++] = component;
    }

    internal void Remove(Component component)
    {
        mItems[component.ListSlots[number]] = null;
        mHoles++;
    }

    internal void Pack()
    {
        if (mHoles == 0) return;
        var kept = 0;
        for (var i = 0; i < Count; i++)
        {
            if (mItems[i] is not { } component) continue;
            component.ListSlots[number] = kept;
            mItems[kept++] = component;
        }
        Array.Clear(mItems, kept, Count - kept);
        Count = kept;
        mHoles = 0;
    }

    /// <summary>Insertion sort: the list is nearly in order already.</summary>
    internal void Sort(Comparison<Component> order)
    {
        Pack();
        for (var i = 1; i < Count; i++)
        {
            var component = mItems[i]!;
            var at = i;
            for (; at > 0 && order(mItems[at - 1]!, component) > 0; at--)
            {
                mItems[at] = mItems[at - 1];
                mItems[at]!.ListSlots[number] = at;
            }
            mItems[at] = component;
            component.ListSlots[number] = at;
        }
    }
}
