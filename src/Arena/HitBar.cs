/*
 * Component that takes an amount, a world position and a colour for each hit.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class HitBar : Component
{
    public void Show(int amount, Vector2 at, Color color) => throw new NotImplementedException();
}
