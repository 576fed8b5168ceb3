namespace Quorrels.ZombieMode;

/// <summary>Lets toys attack in a pack: they run towards the hero side by side, and surround the hero from nearby.</summary>
public sealed class ZombieFormationGroup : FormationGroup
{
    public override void OnAwake() => formationAgent = new ZombieAgent(Node);

    public override void OnStart()
    {
        base.OnStart();
        if (leader.Value is not null && leaderTree is not null) leaderAgent = new ZombieAgent(leaderTree.Node);
    }

    protected override void AddAgentToGroup(BehaviorTree agent, int index)
    {
        base.AddAgentToGroup(agent, index);
        // Only the task of the leader, who follows nobody, keeps a list of agents.
        if (leader.Value is null) agents.Insert(index, new ZombieAgent(agent.Node));
    }

    /// <summary>Passes the commands of a formation on to a toy.</summary>
    public sealed class ZombieAgent(Node transform) : FormationAgent(transform)
    {
        readonly ZombieBase zombieBase = transform.Get<ZombieBase>()!;

        public override float Speed { set => zombieBase.SetSpeed(value); }
        public override float Radius => zombieBase.GetRadius();
        public override float RemainingDistance => zombieBase.GetRemainingDistance();
        public override float StoppingDistance => zombieBase.GetStoppingDistance();
        public override bool HasPath => zombieBase.GetHasPath();
        public override bool PathPending => zombieBase.GetPathPending();
        public override bool AutoBraking { set => zombieBase.SetAutoBreaking(value); }

        public override void Resume() => zombieBase.ResumeMovement();
        public override void SetDestination(Vector2 destination) => zombieBase.SetTargetDestination(destination);
        public override void Stop() => zombieBase.StopMovement();

        /// <summary>Does nothing: toys turn towards the hero while they walk.</summary>
        public override bool RotateTowards(float angle) => true;

        /// <summary>Does nothing: the toy walks on until its next task.</summary>
        public override void End()
        {
        }
    }
}
