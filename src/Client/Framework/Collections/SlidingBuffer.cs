using System.Collections;

namespace Client;

/// <summary>Keeps the newest items; a full one forgets the oldest.</summary>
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
