using VelMora.Tests;

namespace Client;

/// <summary>Lets developers test the shock animation on all floors of Floor is Lava. Nobody is eliminated by that.</summary>
public sealed class LightningTest : Component
{
    [Field] Button mStrike = null!;

    protected override void OnFrame() => mStrike.Interactable = FLGameManager.Instance.IsAlive();

    public void Strike()
    {
        foreach (var floor in FLGameManager.Instance?.Floors ?? [])
            floor.FloorSelectedWithShockAnim(hasHitMe => DebugView.Log($"[Lightning] Floor {floor.FloorID}: {(hasHitMe ? "me too" : "not me")}"));
    }
}
