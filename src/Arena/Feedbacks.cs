/*
 * Keeps a list of effects that starts empty rather than null; the position for Play is optional.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Feedbacks : Component
{
    public List<Feedback> List { get; set; } = [];
    public void Play(Vector2? position = null) => throw new NotImplementedException();
    public void Stop() => throw new NotImplementedException();
}
