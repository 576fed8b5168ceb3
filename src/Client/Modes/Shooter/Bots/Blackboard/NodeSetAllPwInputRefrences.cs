using Client;

namespace Quorrels.AI;

/// <summary>Lists all characters in the match, those of bots included. Fails if there are none.</summary>
public class NodeSetAllPwInputRefrences : TreeTask
{
    public SharedPwInputControllerList sharedPwInputControllerList = new();

    public override void OnStart()
    {
        var characters = Cast.Characters.Where(who => who.IsAlive());
        var players = characters.Select(who => who.Node.Get<PWInputController>()).OfType<PWInputController>();
        sharedPwInputControllerList.Value = [.. players.Where(Counts)];
    }

    public override TreeStatus OnUpdate() => sharedPwInputControllerList.Value.Count > 0 ? TreeStatus.Success : TreeStatus.Failure;

    protected virtual bool Counts(PWInputController other) => true;
}
