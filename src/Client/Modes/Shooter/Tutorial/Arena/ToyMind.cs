/*
 * Picks a destination for the toy's agent every 0.3 seconds and leaves the walking to the agent.
 * OnFrame chooses between going after the living, unhidden hero within Sight and strolling around
 * mHome, the spot where the toy was last enabled. A destination from SetTargetDestination replaces
 * the hero's position until OnTaskEnd, but only while he is noticed.
 */
using Quorrels.ZombieMode;

namespace Client;

/// <summary>What goes on in a toy's head: get the hero when he is near, else walk about at home.</summary>
public sealed class ToyMind : ZombieBase
{
    const float kThinks = 0.3f, kStroll = 3.5f, kRest = 2.5f;

    [Field] Agent mAgent = null!;

    Vector2 mHome;
    Vector2? mOrdered;
    float mNextThought, mNextStroll;

    /// <summary>How far it notices somebody.</summary>
    [Field] public float Sight { get; set; } = 9;

    public override float GetRadius() => mAgent.Radius;

    public override void SetTargetDestination(Vector2 destination) => mOrdered = destination;

    public override void OnTaskEnd() => mOrdered = null;

    protected override void OnEnabled() => mHome = Node.WorldPosition;

    protected override void OnDisabled() => mAgent.Destination = null;

    protected override void OnFrame()
    {
        if (Clock.Now < mNextThought) return;
        mNextThought = Clock.Now + kThinks;
        var me = PWTutorialGameManager.Instance?.mainPlayer;
        if (me is { InputController.PlayerHealth.Current: > 0 } && !GameManager.GetInstance().IsHidden && Vector2.Distance(me.Node.WorldPosition, Node.WorldPosition) < Sight)
        {
            mAgent.Destination = mOrdered ?? me.Node.WorldPosition;
        }
        else if (Clock.Now > mNextStroll)
        {
            // The next stroll is due 2.5 to 5 seconds from now.
            mNextStroll = Clock.Now + kRest + App.Random.NextSingle() * kRest;
            // Each axis is shifted by -3.5 to 3.5; a random 0.75 gives (0.75 - 0.5) * 2 * 3.5 =
            // 1.75.
            mAgent.Destination = mHome + new Vector2(App.Random.NextSingle() - 0.5f, App.Random.NextSingle() - 0.5f) * 2 * kStroll;
        }
    }
}
