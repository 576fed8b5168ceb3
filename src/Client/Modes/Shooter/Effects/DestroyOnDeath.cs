using System.Collections;

namespace Client;

/// <summary>Deactivates its node a moment after the health has dropped to 0. Works again when the node is reactivated.</summary>
public sealed class DestroyOnDeath : Component
{
    [Field] Health health = null!;
    [Field] float deathDelay = 2;

    bool deathStarted;

    [Field] public Action? OnDeathSequenceStart { get; set; }
    [Field] public Action? OnDeathSequenceReset { get; set; }

    protected override void OnEnabled() => deathStarted = false;

    protected override void OnFrame()
    {
        if (health.Current == 0 && !deathStarted) Run(ExecuteDeathSequence());
    }

    IEnumerator ExecuteDeathSequence()
    {
        deathStarted = true;
        Safely.Call(OnDeathSequenceStart);
        yield return Wait.Seconds(deathDelay);
        Safely.Call(OnDeathSequenceReset);
        Node.Active = false;
    }
}
