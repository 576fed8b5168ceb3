namespace Arena;

/// <summary>Succeeds if the bot sees an enemy or remembers one.</summary>
public sealed class KnowsEnemy : BotTask
{
    public override TreeStatus OnUpdate() => Brain.Enemy is not null ? TreeStatus.Success : TreeStatus.Failure;
}
