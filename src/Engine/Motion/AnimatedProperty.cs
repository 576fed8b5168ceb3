using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>A property that a clip animates. Values of type float, Vector2 and Color are blended, all others change in steps.</summary>
abstract class AnimatedProperty
{
    /// <summary>Finds the property named by a track, such as "Card/Title.Alpha". Logs an error and returns null if there is none.</summary>
    internal static AnimatedProperty? Find(Node node, AnimatorData data, AnimatorData.Track track)
    {
        var dot = track.Of.LastIndexOf('.');
        var path = dot < 0 ? "" : track.Of[..dot];
        var name = track.Of[(dot + 1)..];
        var target = path == "" ? node : node.Find(path);
        if (target != null)
        {
            // The property may belong to the node, its rectangle or one of its components.
            foreach (var owner in new object?[] { target, target.Rect }.Concat(target.ComponentList))
            {
                var property = owner?.GetType().GetProperty(name,
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase);
                if (property?.SetMethod != null) return Make(target, owner!, property, track);
            }
        }
        Log.Once($"{data.Name}, line {track.Line}: {node.Name} has no {track.Of}");
        return null;
    }

    /// <summary>Sets the property to its value at a time of the clip, in seconds.</summary>
    internal abstract void Show(float time);

    static AnimatedProperty Make(Node target, object owner, PropertyInfo property, AnimatorData.Track track)
    {
        var type = property.PropertyType;
        if (type == typeof(float)) return new Blended<float>(target, owner, property, track, static (a, b, share) => a + (b - a) * share);
        if (type == typeof(Vector2)) return new Blended<Vector2>(target, owner, property, track, Vector2.Lerp);
        if (type == typeof(Color)) return new Blended<Color>(target, owner, property, track, Color.Mix);
        return new Stepped(target, owner, property, track);
    }

    static object Read(Type type, string text, AnimatorData.Track track) =>
        ValueReader.TryRead(type, text, out var value) ? value! : throw new FormatException($"line {track.Line}: \"{text}\" is no {type.Name}");

    /// <summary>
    /// Finds the last key at or before a time, or the first key if the time is before all of them. Also returns the progress from that key to the next one,
    /// from 0 to 1.
    /// </summary>
    static (int Key, float Share) Seek(float[] times, float time)
    {
        var key = 0;
        while (key + 1 < times.Length && times[key + 1] <= time) key++;
        if (key + 1 == times.Length || time <= times[0]) return (key, 0);
        return (key, (time - times[key]) / (times[key + 1] - times[key]));
    }

    sealed class Blended<T>(Node target, object owner, PropertyInfo property, AnimatorData.Track track, Func<T, T, float, T> blend) : AnimatedProperty
    {
        readonly Action<T> mSet = property.SetMethod!.CreateDelegate<Action<T>>(owner);
        readonly T[] mValues = [.. track.Values.Select(text => (T)Read(typeof(T), text, track))];

        internal override void Show(float time)
        {
            if (!target.IsAlive()) return;
            var (key, share) = Seek(track.Times, time);
            if (share <= 0)
            {
                mSet(mValues[key]);
                return;
            }
            var progress = track.Curve?.At(share) ?? share;
            mSet(blend(mValues[key], mValues[key + 1], progress));
        }
    }

    sealed class Stepped(Node target, object owner, PropertyInfo property, AnimatorData.Track track) : AnimatedProperty
    {
        readonly object?[] mValues = [.. track.Values.Select(text => Read(property.PropertyType, text, track))];
        int mShownKey = -1; // none yet

        internal override void Show(float time)
        {
            if (!target.IsAlive()) return;
            var (key, _) = Seek(track.Times, time);
            // At the start of a clip the value is always set, since another clip may have changed it.
            if (key == mShownKey && time > 0) return;
            mShownKey = key;
            property.SetValue(owner, mValues[key]);
        }
    }
}
