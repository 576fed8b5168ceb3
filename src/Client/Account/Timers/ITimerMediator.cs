namespace VelMora.Core;

/// <summary>Hears which timer has ended.</summary>
public interface ITimerMediator
{
    void TimerEnded(GameTimer timer);
}
