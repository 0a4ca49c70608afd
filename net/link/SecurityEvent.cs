namespace Kelvo.Net;

/// <summary>What a server holds against a peer. The names are written into its security log.</summary>
public enum SecurityEvent : byte
{
    Malformed,
    BadCommand,
    BadSeq,
    UnknownMessage,
    ParseError,
    BadTicket,
    TicketReplay,
    BadCode,
    AddressBan,
    UnknownEntity,
    Expelled,
    RejoinRefused,
    ReliableBacklog,
}
