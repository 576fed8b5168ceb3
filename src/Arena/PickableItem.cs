using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class PickableItem : Component
{
    public Node Model { get; set; } = null!;
    public bool Pickable { get; set; }
    public Node? Colliding { get; private set; }
    public float EnableDelay { get; set; }
    public virtual bool CheckIfPickable() => throw new NotImplementedException();
    public virtual void EnablePicker() { }
    public virtual void DisablePicker() { }
    public virtual void Pick(Node picker) { }
}
