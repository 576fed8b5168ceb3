using Client;

namespace Quorrels.AI;

/// <summary>Base class for conditions about one character. They fail if the character doesn't exist.</summary>
public abstract class ConditionalAboutPlayer : Conditional
{
    public SharedPwInputController controller = new();

    protected sealed override bool Holds => controller.Value.IsAlive() && HoldsFor(controller.Value);

    protected abstract bool HoldsFor(PWInputController who);
}
