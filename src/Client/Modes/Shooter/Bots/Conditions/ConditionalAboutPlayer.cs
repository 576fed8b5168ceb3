using Client;

namespace Quorrels.AI;

/// <summary>A question about one figure; about nobody the answer is no.</summary>
public abstract class ConditionalAboutPlayer : Conditional
{
    public SharedPwInputController controller = new();

    protected sealed override bool Holds => controller.Value.IsAlive() && HoldsFor(controller.Value);

    protected abstract bool HoldsFor(PWInputController who);
}
