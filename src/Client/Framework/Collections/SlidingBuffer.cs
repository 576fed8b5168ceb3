using System.Collections;

namespace Client;

/// <summary>A buffer that keeps the latest items. When it is full, a new item replaces the oldest.</summary>
public sealed class SlidingBuffer<T>(int maxCount) : IEnumerable<T>
{
    readonly int _maxCount = maxCount;
    readonly Queue<T> _queue = new(maxCount);

    public void Add(T item)
    {
        if (_queue.Count == _maxCount) _queue.Dequeue();
        _queue.Enqueue(item);
    }

    public void Clear() => _queue.Clear();

    public IEnumerator<T> GetEnumerator() => _queue.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
