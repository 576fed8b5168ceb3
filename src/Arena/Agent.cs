/*
 * Holds the settings and state of a walking agent: callers set the destination and limits, while
 * velocity, remaining distance and path flag have private setters.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Agent : Component
{
    public float Speed { get; set; }
    public float Radius { get; set; }
    public float StopWithin { get; set; }
    public Vector2 Velocity { get; private set; }
    public Vector2? Destination { get; set; }
    public float Remaining { get; private set; }
    public bool HasPath { get; private set; }
    public bool Stopped { get; set; }
}
