namespace Arena;

/// <summary>Lets a character press the button of the zone in which it stands.</summary>
public class ButtonUser : Ability
{
    public ButtonZone? Zone { get; private set; }

    public virtual void ButtonActivation()
    {
        if (AbilityAuthorized && Zone is not null) Zone.TriggerButtonAction();
    }

    internal void Enter(ButtonZone zone) => Zone = zone;

    internal void Leave(ButtonZone zone)
    {
        if (Zone == zone) Zone = null;
    }
}
