using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class FollowCamera : Component
{
    public Character? Target { get; set; }
    public void StartFollowing() => throw new NotImplementedException();
    public void StopFollowing() => throw new NotImplementedException();
}
