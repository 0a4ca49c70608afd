namespace Kelvo.Net;

/// <summary>Who paused the match, in how many seconds it resumes, and how many pauses the receiver has left.</summary>
public record struct PauseInfo(bool Paused, int ByPlayer, Team Team, float ResumeIn, byte PausesLeft);
