/*
 * Starts and stops the blinking of a node; Target begins as null despite its type, so set it
 * first.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Blink : Component
{
    public Node Target { get; set; } = null!;
    public float FirstPhase { get; set; }
    public void Start() => throw new NotImplementedException();
    public void Stop() => throw new NotImplementedException();
}
