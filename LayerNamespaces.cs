// Keeps the global usings valid while a layer has no type yet.
namespace Kelvo.Data { }
namespace Kelvo.Sim { }
namespace Kelvo.Engine { }
namespace Kelvo.Client { }
namespace Kelvo.Ui { }
