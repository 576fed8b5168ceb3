namespace VelMora.Core;

/// <summary>Gets notified when a timer ends.</summary>
public interface ITimerMediator
{
    void TimerEnded(GameTimer timer);
}
