namespace Engine;

/// <summary>Side from which an image is filled. <c>Clock</c> and <c>CounterClock</c> fill it around its centre, beginning at the top.</summary>
public enum FillFrom { Left, Right, Bottom, Top, Clock, CounterClock }
