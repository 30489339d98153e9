#pragma once

#include <exception>
#include <string>

// Descriptions of failures for support reports.
namespace service {

/// "login,-98" and a line break; empty when no request has failed.
std::string DescribeFailedRequest();
/// With its status, if it has one.
std::string DescribeFailure(const std::exception_ptr& error);

}  // namespace service
