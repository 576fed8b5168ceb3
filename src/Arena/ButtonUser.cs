/*
 * Adds a button zone to an ability; Zone can be null, and its setter is private.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class ButtonUser : Ability
{
    public ButtonZone? Zone { get; private set; }
    public virtual void ButtonActivation() => throw new NotImplementedException();
}
