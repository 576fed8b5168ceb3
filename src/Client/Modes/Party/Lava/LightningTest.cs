using VelMora.Tests;

namespace Client;

/// <summary>Lets developers strike all floors of Floor is Lava with lightning, whatever the wheel has chosen.</summary>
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
